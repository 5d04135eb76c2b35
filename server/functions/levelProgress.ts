import { setImmediate } from 'node:timers/promises';
import { Type } from 'typebox';
import { done } from '../answer';
import { alone } from '../database';
import { action } from '../dispatch';
import { isStudyLanguage } from '../languages';

/** Passed levels of a language; no course has so many. The server doesn't know which exist. */
const MOST = 3000;
const ENTRY = /^[^\s\p{C}]{1,64}$/u;
const user = { user_id: Type.Optional(Type.String({ maxLength: 64 })) };

/** The levels that the caller has passed, by study language, in the order in which he passed them. */
export const getUserLevelProgress = action({
  who: 'signed-in',
  input: user,
  async run(_, { db, user }) {
    const passed = db.selectFrom('passedLevels').where('user', '=', user._id);
    const data: Record<string, string[]> = {};
    for (const { language } of await passed.select('language').distinct().execute()) {
      const levels = await passed
        .select('level')
        .where('language', '=', language)
        .orderBy('time')
        .orderBy('rowid')
        .execute();
      data[language] = levels.map(({ level }) => `${language}:${level}`);
      // A long list doesn't hold up the other callers.
      await setImmediate();
    }
    return done({ data });
  },
});

/** The levels among a device's entries, without broken ones and those of other languages. */
function levelsOf(language: string, entries: unknown[]): Set<string> {
  const levels = entries
    .filter((entry): entry is string => typeof entry === 'string' && ENTRY.test(entry))
    .map((entry) => {
      // Older apps send the level alone.
      const [prefix, level = ''] = entry.includes(':') ? entry.split(/:(.*)/) : [language, entry];
      return prefix === language ? level : '';
    });
  return new Set(levels.filter(Boolean));
}

/** Adds passed levels; what is there already stays, whatever a device knows of it. */
export const saveLevelProgress = action({
  who: 'signed-in',
  input: { ...user, progressData: Type.Record(Type.String(), Type.Array(Type.Unknown())) },
  async run({ progressData }, { db, user, now }) {
    const time = now();
    const languages = Object.entries(progressData).filter(([language]) =>
      isStudyLanguage(language),
    );
    await alone(db, [`levels ${user._id}`], async (trx) => {
      for (const [language, entries] of languages) {
        const passed = await trx
          .selectFrom('passedLevels')
          .select('level')
          .where((where) => where.and({ user: user._id, language }))
          .execute();
        const known = new Set(passed.map(({ level }) => level));
        const levels = [...levelsOf(language, entries)]
          .filter((level) => !known.has(level))
          .slice(0, Math.max(0, MOST - known.size))
          .map((level) => ({ user: user._id, language, level, time }));
        // The database takes only so many values at once.
        for (let start = 0; start < levels.length; start += 500) {
          await trx
            .insertInto('passedLevels')
            .values(levels.slice(start, start + 500))
            .onConflict((conflict) => conflict.doNothing())
            .execute();
        }
      }
    });
    return done();
  },
});
