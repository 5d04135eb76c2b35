import { findUser } from '../accounts/users';
import type { Db } from '../database';

const A_DAY = /^\d{4}-\d\d-\d\d$/;
const dayOf = (time: number): string => new Date(time).toLocaleDateString('sv');

/**
 * Takes the words that somebody has added out of the shared file, or those that all have added
 * since a day; gives how many. They stay out even if somebody sends them again.
 */
export async function takeBackWords(db: Db, whoOrSince: string): Promise<number> {
  const since = A_DAY.test(whoOrSince) ? Date.parse(`${whoOrSince}T00:00`) : undefined;
  // 31 February is read as a day of March.
  if (since !== undefined && dayOf(since) !== whoOrSince)
    throw new Error(`There is no day ${whoOrSince}.`);
  const user = await findUser(db, whoOrSince);
  const { numUpdatedRows } = await db
    .updateTable('sinicizations')
    .set({ takenBack: 1 })
    .where('takenBack', '=', 0)
    .where((where) => {
      if (since !== undefined) return where('time', '>=', since);
      return user ? where('user', '=', user._id) : where('guest', '=', whoOrSince);
    })
    .executeTakeFirstOrThrow();
  return Number(numUpdatedRows);
}

export interface Adder {
  /** Null for an account that was deleted before its words got a name of their own. */
  name: string | null;
  latest: number;
  count: number;
  /** The newest of what was added, such as "water: 沃特". */
  some: string[];
}

/** The users and guests who have added words to the shared file, the latest first. */
export async function latestAdders(db: Db): Promise<Adder[]> {
  const added = db
    .selectFrom('sinicizations')
    .leftJoin('users', 'users._id', 'sinicizations.user')
    .select(({ fn }) => fn.coalesce('guest', 'publicId').as('name'))
    .where('takenBack', '=', 0);
  const adders = await added
    .select(({ fn }) => [fn.max('time').as('latest'), fn.countAll<number>().as('count')])
    .groupBy('name')
    .orderBy('latest', 'desc')
    .limit(30)
    .execute();
  return Promise.all(
    adders.map(async (adder) => {
      const newest = await added
        .select(['word', 'part'])
        .where(({ fn }) => fn.coalesce('guest', 'publicId'), 'is not distinct from', adder.name)
        .orderBy('sinicizations.rowid', 'desc')
        .limit(5)
        .execute();
      return { ...adder, some: newest.map(({ word, part }) => `${word}: ${part}`) };
    }),
  );
}
