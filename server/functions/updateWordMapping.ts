import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { isSensitive } from '../accounts/words';
import { countOf } from '../countOf';
import { alone, isOneOf, type Db } from '../database';
import { action, type Call } from '../dispatch';
import { loadTable } from '../files/contentFile';
import { addedParts, partsOf, WORD_MAPPING, type WordMapping } from '../files/wordMapping';
import { DAY } from '../time';

/** What a user can type at once. */
const PART = /^\P{C}{1,50}$/u;

interface Addition {
  word: string;
  part: string;
}

interface Limit {
  key: string;
  most: number;
}

/** How much of a call is looked at: of all words together, and of one. */
const limitsOfCall = ({ word }: Addition): Limit[] => [
  { key: 'all', most: 2000 },
  { key: `word ${word}`, most: 10 },
];

/** What may be added in a day. A class without accounts shares its school's address. */
const dailyLimits =
  ({ user, client, ip }: Call) =>
  ({ word }: Addition): Limit[] => {
    const limits = (name: string, inAll: number, inWord: number) => [
      { key: `sinicization ${name}`, most: inAll },
      { key: `sinicization ${name} ${word}`, most: inWord },
    ];
    if (user) return limits(user._id, 1000, 5);
    return [...limits(`${ip} ${client}`, 1000, 5), ...limits(ip, 3000, 60)];
  };

/**
 * What users can add to the file in all: every device loads it. Where guests have filled their part,
 * there is room for accounts.
 */
const roomFor =
  ({ user }: Call) =>
  ({ word }: Addition): Limit[] => [
    { key: 'all', most: user ? 30_000 : 20_000 },
    { key: `word ${word}`, most: user ? 90 : 60 },
  ];

/** The additions that all their limits let in, beside what is counted already. */
function letIn(
  additions: Addition[],
  limitsOf: (addition: Addition) => Limit[],
  counts = new Map<string, number>(),
): Addition[] {
  return additions.filter((addition) => {
    const limits = limitsOf(addition);
    if (limits.some(({ key, most }) => (counts.get(key) ?? 0) >= most)) return false;
    for (const { key } of limits) counts.set(key, (counts.get(key) ?? 0) + 1);
    return true;
  });
}

/** How often each key was counted since yesterday. */
async function countsOf(db: Db, keys: string[], time: number): Promise<Map<string, number>> {
  const rows = await db
    .selectFrom('attempts')
    .select(({ fn }) => ['key', fn.countAll<number>().as('count')])
    .where(isOneOf(db, 'key', [...new Set(keys)]))
    .where('time', '>', time - DAY)
    .where('time', '<=', time)
    .groupBy('key')
    .execute();
  return new Map(rows.map(({ key, count }) => [key, count]));
}

/** How much the users have added to the file, and to each of some words. */
async function countsAdded(db: Db, additions: Addition[]): Promise<Map<string, number>> {
  const words = [...new Set(additions.map(({ word }) => word))];
  const rows = await db
    .selectFrom('sinicizations')
    .select(({ fn }) => ['word', fn.countAll<number>().as('count')])
    .where(isOneOf(db, 'word', words))
    .groupBy('word')
    .execute();
  const counts = new Map(rows.map(({ word, count }) => [`word ${word}`, count]));
  return counts.set('all', await countOf(db.selectFrom('sinicizations')));
}

/** What a device's copy holds that the shipped file doesn't, for the words that the file knows. */
function additionsTo(file: WordMapping, copy: WordMapping): Addition[] {
  return Object.entries(copy).flatMap(([word, { 汉化: written }]) => {
    const entry = Object.hasOwn(file, word) ? file[word] : undefined;
    if (!entry || !written || written === entry.汉化) return [];
    const shipped = new Set(partsOf(entry.汉化));
    const added = new Set(partsOf(written).filter((part) => !shipped.has(part)));
    return [...added].map((part) => ({ word, part }));
  });
}

/** Adds what the caller may add today, and gives how much that was. */
async function add(call: Call, additions: Addition[]): Promise<number> {
  const limitsOf = dailyLimits(call);
  const keysOf = (some: Addition[]) => some.flatMap((one) => limitsOf(one).map(({ key }) => key));
  const caller = call.user?._id ?? call.ip;
  return alone(call.db, [`sinicization ${caller}`], async (trx) => {
    const time = call.now();
    const fitting = letIn(additions, roomFor(call), await countsAdded(trx, additions));
    const taken = letIn(fitting, limitsOf, await countsOf(trx, keysOf(fitting), time));
    if (taken.length > 0) {
      const attempts = keysOf(taken).map((key) => ({ key, time }));
      await trx.insertInto('attempts').values(attempts).execute();
      // Somebody may have added the same meanwhile.
      const added = trx.insertInto('sinicizations').values(taken);
      await added.onConflict((conflict) => conflict.doNothing()).execute();
    }
    return taken.length;
  });
}

const isAllowed = ({ part }: Addition) => PART.test(part) && !isSensitive(part);

export const updateWordMapping = {
  /**
   * Takes some words, or the whole mapping as a device holds it, which may be old: what it lacks
   * stays, and only what nobody has added yet is new. What can't be taken is named, and doesn't hold up the rest.
   */
  updateMapping: action({
    who: 'everyone',
    largest: 1_000_000,
    // The whole class saves word after word.
    longPerMinute: 500,
    input: {
      wordData: Type.Record(Type.String(), Type.Object({ 汉化: Type.Optional(Type.String()) })),
    },
    async run({ wordData }, call) {
      const held = additionsTo(await loadTable<WordMapping>(call, WORD_MAPPING), wordData);
      const known = await addedParts(call.db, [...new Set(held.map(({ word }) => word))]);
      const fresh = held.filter(({ word, part }) => !known.get(word)?.has(part));
      const read = letIn(fresh, limitsOfCall);
      const refused = new Set(read.filter((addition) => !isAllowed(addition)));
      const allowed = read.filter((addition) => !refused.has(addition));
      const taken = await add(call, allowed);
      // The rest has been taken; the next call brings what is over again.
      if (taken + refused.size < fresh.length) throw new Refusal(429, 'tooOften');
      if (refused.size) throw new Refusal(403, 'textSensitive', { refused: [...refused] });
      return done();
    },
  }),
};
