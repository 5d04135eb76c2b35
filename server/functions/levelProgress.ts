import { Type } from 'typebox';
import { done } from '../answer';
import { action } from '../dispatch';
import { isStudyLanguage } from '../languages';

/** More levels than any course has. */
const MOST = 5000;
const entry = Type.String({ pattern: '^[^\\s\\p{C}]{1,100}$' });
const user = { user_id: Type.Optional(Type.String({ maxLength: 64 })) };

/** The levels that the caller has passed, by study language, in the order in which he passed them. */
export const getUserLevelProgress = action({
  who: 'signed-in',
  input: user,
  async run(_, { db, user }) {
    const levels = await db
      .selectFrom('passedLevels')
      .select(['language', 'level'])
      .where('user', '=', user._id)
      .orderBy('time')
      .orderBy('rowid')
      .execute();
    const data: Record<string, string[]> = {};
    for (const { language, level } of levels) (data[language] ??= []).push(`${language}:${level}`);
    return done({ data });
  },
});

/** Adds passed levels; what is there already stays, whatever a device knows of it. */
export const saveLevelProgress = action({
  who: 'signed-in',
  input: {
    ...user,
    progressData: Type.Record(Type.String(), Type.Array(entry, { maxItems: MOST })),
  },
  async run({ progressData }, { db, user, now }) {
    const time = now();
    const levels = Object.entries(progressData)
      .filter(([language]) => isStudyLanguage(language))
      .flatMap(([language, entries]) =>
        entries
          // Older apps send the level alone.
          .map((entry) => (entry.includes(':') ? entry : `${language}:${entry}`).split(/:(.*)/))
          .filter(([prefix, level]) => prefix === language && level)
          .map(([, level = '']) => ({ user: user._id, language, level, time })),
      );
    // The database takes only so many values at once.
    for (let start = 0; start < levels.length; start += 500) {
      await db
        .insertInto('passedLevels')
        .values(levels.slice(start, start + 500))
        .onConflict((conflict) => conflict.doNothing())
        .execute();
    }
    return done();
  },
});
