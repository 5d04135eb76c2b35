import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { isSensitive } from '../accounts/words';
import { isOneOf, type Db } from '../database';
import { action, unread } from '../dispatch';
import { writingsOf } from '../../rows/writings';
import { addWords, letIn, type Limit } from '../files/addWords';
import { loadTable } from '../files/contentFile';
import { WORD_MAPPING, type Addition, type WordMapping } from '../files/wordMapping';

/** A part has no more signs than this. */
const MOST_SIGNS = 50;
const SIGNS = /^\P{C}+$/u;

const nameOf = ({ word, part }: Addition): string => `${word}\n${part}`;

/** The most additions of one call that are looked at: for all words together, and for one. */
const limitsOfCall = ({ word }: Addition): Limit[] => [
  { key: 'all', most: 2000 },
  { key: `word ${word}`, most: 10 },
];

/** The parts that a device's copy has beyond the shipped file, for words of that file. */
function additionsTo(file: WordMapping, copy: WordMapping): Addition[] {
  return Object.entries(copy).flatMap(([word, { 汉化: written }]) => {
    const entry = Object.hasOwn(file, word) ? file[word] : undefined;
    if (!entry || !written || written === entry.汉化) return [];
    const shipped = new Set(writingsOf(entry.汉化));
    const added = new Set(writingsOf(written).filter((part) => !shipped.has(part)));
    return [...added].map((part) => ({ word, part }));
  });
}

/** The parts that were already added to these words, each with whether it was taken back. */
async function findKnown(db: Db, additions: Addition[]): Promise<Map<string, boolean>> {
  const rows = await db
    .selectFrom('sinicizations')
    .select(['word', 'part', 'takenBack'])
    .where(isOneOf(db, 'word', [...new Set(additions.map(({ word }) => word))]))
    .execute();
  return new Map(rows.map((row) => [nameOf(row), !!row.takenBack]));
}

const isTooLong = ({ part }: Addition) => Array.from(part).length > MOST_SIGNS;
const isAllowed = (addition: Addition) =>
  !isTooLong(addition) && SIGNS.test(addition.part) && !isSensitive(addition.part);

export const updateWordMapping = {
  /**
   * Takes some words, or a device's whole copy of the mapping. What an old copy lacks stays; only
   * parts that nobody has added yet are new. Refused parts are named, and hold up no others.
   */
  updateMapping: action({
    who: 'everyone',
    largest: 1_000_000,
    // A whole class may save word after word.
    longPerMinute: 500,
    input: {
      wordData: Type.Record(Type.String(), Type.Object({ 汉化: Type.Optional(Type.String()) })),
      updateTime: unread,
    },
    async run({ wordData }, call) {
      const held = additionsTo(await loadTable<WordMapping>(call, WORD_MAPPING), wordData);
      const known = await findKnown(call.db, held);
      const fresh = held.filter((addition) => !known.has(nameOf(addition)));
      const takenBack = held.filter((addition) => known.get(nameOf(addition)));
      const read = letIn(fresh, limitsOfCall);
      const refused = new Set(read.filter((addition) => !isAllowed(addition)));
      const allowed = read.filter((addition) => !refused.has(addition));
      const taken = await addWords(call, allowed);
      // The parts that there was room for are saved; the app's next call brings the others again.
      if (taken + refused.size < fresh.length) throw new Refusal(429, 'tooOften');
      const never = [...takenBack, ...refused];
      if (never.length) {
        const isOnlyLong = never.every(isTooLong);
        throw new Refusal(isOnlyLong ? 413 : 403, isOnlyLong ? 'tooLarge' : 'textSensitive', {
          refused: never,
        });
      }
      return done();
    },
  }),
};
