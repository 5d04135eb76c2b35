import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { isSensitive } from '../accounts/words';
import { action } from '../dispatch';
import { loadTable } from '../files/contentFile';
import { partsOf, WORD_MAPPING, type WordMapping } from '../files/wordMapping';
import { DAY } from '../time';

/** What one caller may add in a day, by his account or else by his address. */
const MOST_A_DAY = 1000;
/** What a user can type at once. */
const PART = /^\P{C}{1,50}$/u;

const isAllowed = (part: string) => PART.test(part) && !isSensitive(part);

/** What a device's copy holds that the shipped file doesn't, for the words that the file knows. */
function additionsTo(file: WordMapping, copy: WordMapping): { word: string; part: string }[] {
  return Object.entries(copy).flatMap(([word, { 汉化: written }]) => {
    const entry = Object.hasOwn(file, word) ? file[word] : undefined;
    if (!entry || !written || written === entry.汉化) return [];
    const shipped = partsOf(entry.汉化);
    const added = new Set(partsOf(written).filter((part) => !shipped.includes(part)));
    return [...added].map((part) => ({ word, part }));
  });
}

export const updateWordMapping = {
  /**
   * Takes the whole mapping as a device holds it, which may be old: what it lacks stays, and only
   * what nobody has added yet is new. What can't be taken is named, and doesn't hold up the rest.
   */
  updateMapping: action({
    who: 'everyone',
    largest: 4_000_000,
    input: {
      wordData: Type.Record(Type.String(), Type.Object({ 汉化: Type.Optional(Type.String()) })),
    },
    async run({ wordData }, call) {
      const held = additionsTo(await loadTable<WordMapping>(call, WORD_MAPPING), wordData);
      const additions = held.filter(({ part }) => isAllowed(part));
      const refused = held.filter(({ part }) => !isAllowed(part));
      const time = call.now();
      const key = `sinicization ${call.user?._id ?? call.ip}`;

      const isComplete = await call.db.transaction().execute(async (trx) => {
        const rows = await trx.selectFrom('sinicizations').select(['word', 'part']).execute();
        const known = new Set(rows.map(({ word, part }) => `${word}\n${part}`));
        const fresh = additions.filter(({ word, part }) => !known.has(`${word}\n${part}`));
        if (!fresh.length) return true;
        const { count } = await trx
          .selectFrom('attempts')
          .select(({ fn }) => fn.countAll<number>().as('count'))
          .where('key', '=', key)
          .where('time', '>', time - DAY)
          .executeTakeFirstOrThrow();
        const allowed = fresh.slice(0, Math.max(0, MOST_A_DAY - count));
        if (allowed.length) {
          await trx.insertInto('sinicizations').values(allowed).execute();
          await trx
            .insertInto('attempts')
            .values(allowed.map(() => ({ key, time })))
            .execute();
        }
        return allowed.length === fresh.length;
      });
      // The rest has been taken; the next call brings what is over again.
      if (!isComplete) throw new Refusal(429, 'tooOften');
      if (refused.length) throw new Refusal(403, 'textSensitive', { refused });
      return done();
    },
  }),
};
