import { Refusal } from '../answer';
import type { Backend } from '../backend';
import type { PlainReason } from '../reasons';

export interface Limit {
  /** What is counted, such as "captcha 127.0.0.1". */
  key: string;
  most: number;
  within: number;
}

/**
 * Counts an attempt, or refuses it when one of its limits is reached. It is counted before it is
 * made, so that many at once don't slip through; the result takes it back.
 */
export async function countAttempt(
  { db, now }: Backend,
  limits: Limit[],
  reason: PlainReason = 'tooOften',
): Promise<() => Promise<void>> {
  const time = now();
  const ids = await db.transaction().execute(async (trx) => {
    for (const { key, most, within } of limits) {
      const { count } = await trx
        .selectFrom('attempts')
        .select((select) => select.fn.countAll<number>().as('count'))
        .where('key', '=', key)
        .where('time', '>', time - within)
        .executeTakeFirstOrThrow();
      if (count >= most) throw new Refusal(429, reason);
    }
    return trx
      .insertInto('attempts')
      .values(limits.map(({ key }) => ({ key, time })))
      .returning('id')
      .execute();
  });
  return async () => {
    const counted = ids.map(({ id }) => id);
    await db.deleteFrom('attempts').where('id', 'in', counted).execute();
  };
}
