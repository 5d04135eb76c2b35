import type { Expression, ExpressionBuilder, SqlBool } from 'kysely';
import { holds, isOneOf, type Db, type Tables } from './database';
import { partsOf } from './partsOf';

interface Search {
  keyword: string;
  /** Finds accounts by something else than their names. */
  orBy?: (account: ExpressionBuilder<Tables, 'users'>) => Expression<SqlBool>;
}

/** The accounts that have made something, the latest first; every account is looked at. */
async function findMakers(
  db: Db,
  made: 'recordings' | 'writings',
  { keyword, orBy }: Search,
): Promise<string[]> {
  const accounts = db.selectFrom('users').select((account) => {
    const latest = account
      .selectFrom(made)
      .select(({ fn }) => fn.max<number | null>('createTime').as('latest'))
      .whereRef('user', '=', 'users._id');
    if (!keyword) return ['_id', latest.as('latest')];
    const isWanted = account.or([
      holds(db, 'publicId', keyword),
      holds(db, 'nickname', keyword),
      ...(orBy ? [orBy(account)] : []),
    ]);
    return ['_id', account.case().when(isWanted).then(latest).end().as('latest')];
  });
  const found: { _id: string; latest: number }[] = [];
  for await (const part of partsOf(accounts, ['_id'])) {
    for (const { _id, latest } of part) if (latest !== null) found.push({ _id, latest });
  }
  // Of two with the same time, the one with the smaller id comes first.
  return found
    .reverse()
    .sort((a, b) => b.latest - a.latest)
    .map(({ _id }) => _id);
}

/** Some of the accounts that have made something: how much, and when the latest. */
export async function listMakers(
  db: Db,
  made: 'recordings' | 'writings',
  { start, count, ...search }: Search & { start: number; count: number },
) {
  const makers = await findMakers(db, made, search);
  const list = await db
    .selectFrom(made)
    .innerJoin('users', 'users._id', 'user')
    .select(({ fn }) => [
      'publicId as userId',
      'nickname',
      fn.countAll<number>().as('total'),
      fn.max('createTime').as('latest'),
    ])
    .where(isOneOf(db, 'users._id', makers.slice(start, start + count)))
    .groupBy('users._id')
    .orderBy('latest', 'desc')
    .orderBy('users._id')
    .execute();
  return { list, total: makers.length };
}
