import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { alone } from '../database';
import type { PlainReason } from '../reasons';
import { DAY } from '../time';

export interface Limit {
  /** What is counted, such as "captcha 127.0.0.1". */
  key: string;
  most: number;
  within: number;
  /** What the caller hears when this limit is reached, if not what holds for all. */
  reason?: PlainReason;
}

/**
 * What the limits count a caller by. Whoever has one IPv6 address has a whole network of them: the
 * 56 bits that a connection is commonly given.
 */
export function networkOf(ip: string): string {
  if (ip.includes('.')) return ip.replace(/^.*:/, '');
  const [start = [], end = []] = ip.split('::').map((part) => part.split(':').filter(Boolean));
  const groups = [...start, ...Array(Math.max(0, 8 - start.length - end.length)).fill('0'), ...end];
  const bits = groups.slice(0, 4).map((group) => group.padStart(4, '0'));
  return bits.join('').slice(0, 14).toLowerCase();
}

/** What counts a guest: few for one running app, more for all that share its network. */
export const guestLimits = (
  what: string,
  { client, ip, peoplePerNetwork }: Backend & { client: string; ip: string },
  most: number,
): Limit[] => [
  { key: `${what} ${client}`, most, within: DAY },
  { key: `${what} ${ip}`, most: peoplePerNetwork, within: DAY },
];

/**
 * Counts an attempt, or refuses it when one of its limits is reached. It is counted before it is
 * made, so that many at once don't slip through; the result takes it back.
 */
export async function countAttempt(
  { db, now }: Backend,
  limits: Limit[],
  reason: PlainReason = 'tooOften',
): Promise<() => Promise<void>> {
  const keys = limits.map(({ key }) => key);
  const ids = await alone(db, keys, async (trx) => {
    const time = now();
    for (const { key, most, within, reason: own } of limits) {
      const { count } = await trx
        .selectFrom('attempts')
        .select((select) => select.fn.countAll<number>().as('count'))
        .where('key', '=', key)
        .where('time', '>', time - within)
        // Later ones come from a clock that was ahead.
        .where('time', '<=', time)
        .executeTakeFirstOrThrow();
      if (count >= most) throw new Refusal(429, own ?? reason);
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
