import { nameOfNetwork } from '../accounts/passes';
import { DELETED } from '../accounts/users';
import { alone, isOneOf, type Db } from '../database';
import type { Call } from '../dispatch';
import { DAY } from '../time';
import { SIZE, sizeOf, type Addition } from './wordMapping';

export interface Limit {
  key: string;
  most: number;
  /** How much of the limit one addition takes; 1 when it is missing. */
  takes?: number;
}

/** An account, or the random name of a guest's network. */
type Author = { user: string } | { guest: string };

/** The limits of one account, or of one running app, for a day. */
const ownLimits =
  ({ user, client }: Call) =>
  ({ word }: Addition): Limit[] => {
    const name = `sinicization ${user?._id ?? client}`;
    return [
      { key: name, most: 1000 },
      { key: `${name} ${word}`, most: 5 },
    ];
  };

/**
 * The room for additions in the file, which every device loads: parts of one word, and bytes of one
 * caller in a day, of all in a day, and in all, beside the 250,000 that are shipped. No single
 * network can take the whole day of all guests.
 */
const ROOMS = {
  guests: { word: 60, caller: 20_000, day: 30_000, all: 240_000 },
  accounts: { word: 90, caller: 20_000, day: 60_000, all: 360_000 },
};

const roomsFor = (author: Author) => {
  const { word: parts, ...sizes } = 'guest' in author ? ROOMS.guests : ROOMS.accounts;
  return ({ word, part }: Addition): Limit[] => [
    { key: `word ${word}`, most: parts },
    ...Object.entries(sizes).map(([key, most]) => ({ key, most, takes: sizeOf(part) })),
  ];
};

/** The additions whose limits all have room for them; `counts` grows by what is let in. */
export function letIn(
  additions: Addition[],
  limitsOf: (addition: Addition) => Limit[],
  counts = new Map<string, number>(),
): Addition[] {
  return additions.filter((addition) => {
    const limits = limitsOf(addition);
    const filled = ({ key, takes = 1 }: Limit) => (counts.get(key) ?? 0) + takes;
    if (limits.some((limit) => filled(limit) > limit.most)) return false;
    for (const limit of limits) counts.set(limit.key, filled(limit));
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

/** How full `ROOMS` are for an author and these words; parts that were taken back don't count. */
async function countsAdded(
  db: Db,
  author: Author,
  additions: Addition[],
  time: number,
): Promise<[string, number][]> {
  const kept = db.selectFrom('sinicizations').where('takenBack', '=', 0);
  const sizes = await kept
    .select(({ fn, val }) => {
      const all = fn.sum<number | null>(SIZE);
      const day = all
        .filterWhere('time', '>', time - DAY)
        .filterWhere('time', '<=', time)
        // The words of a deleted account count as those of accounts, as they did before.
        .filterWhere(
          fn.coalesce('guest', val(DELETED)),
          'guest' in author ? 'not like' : 'like',
          `${DELETED}%`,
        );
      const caller = day.filterWhere((where) => where.and(author));
      return [all.as('all'), day.as('day'), caller.as('caller')];
    })
    .executeTakeFirstOrThrow();
  const parts = await kept
    .select(({ fn }) => ['word', fn.countAll<number>().as('count')])
    .where(isOneOf(db, 'word', [...new Set(additions.map(({ word }) => word))]))
    .groupBy('word')
    .execute();
  return [
    ...Object.entries(sizes).map(([key, size]): [string, number] => [key, size ?? 0]),
    ...parts.map(({ word, count }): [string, number] => [`word ${word}`, count]),
  ];
}

/** Adds as much as the caller may add today, and gives how many parts that was. */
export async function addWords(call: Call, additions: Addition[]): Promise<number> {
  if (additions.length === 0) return 0;
  // One call after the other: two at once could overfill a room, or wait for each other's words.
  return alone(call.db, ['sinicizations'], async (db) => {
    const time = call.now();
    const author = call.user
      ? { user: call.user._id }
      : { guest: await nameOfNetwork({ ...call, db }) };
    const [rooms, own] = [roomsFor(author), ownLimits(call)];
    const keysOf = (some: Addition[]) => some.flatMap((one) => own(one).map(({ key }) => key));
    const counts = new Map([
      ...(await countsAdded(db, author, additions, time)),
      ...(await countsOf(db, keysOf(additions), time)),
    ]);
    const taken = letIn(additions, (one) => [...rooms(one), ...own(one)], counts);
    if (taken.length > 0) {
      const attempts = keysOf(taken).map((key) => ({ key, time }));
      await db.insertInto('attempts').values(attempts).execute();
      const rows = taken.map((addition) => ({ ...addition, ...author, time }));
      // Somebody may have added the same meanwhile.
      const added = db.insertInto('sinicizations').values(rows);
      await added.onConflict((conflict) => conflict.doNothing()).execute();
    }
    return taken.length;
  });
}
