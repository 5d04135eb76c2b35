import { DAY } from '../time';
import type { Db } from './tables';

const SHORT_LIVED = ['codes', 'captchas'] as const;
const LONG_LIVED = ['sessions', 'passes'] as const;
/** The tables in which nothing stays for good. */
export const FLEETING = [...SHORT_LIVED, ...LONG_LIVED, 'attempts'] as const;

/** Each sweep leaves its time among the attempts. */
const SWEPT = 'sweep';

/**
 * Removes what has run out. A clock that is ahead when the server starts is put right within a day:
 * so what signs people in goes only when it had run out at a sweep that is a day old. Where nothing
 * can be written, as on a full disk, all stays, and the server serves what it can.
 */
export async function sweep(db: Db, now: number): Promise<void> {
  const sweeps = db.selectFrom('attempts').where('key', '=', SWEPT);
  const { proven } = await sweeps
    .select(({ fn }) => fn.max<number | null>('time').as('proven'))
    .where('time', '<=', now - DAY)
    .executeTakeFirstOrThrow();
  await removeOld(db, now, proven ?? 0).catch((error: Error) =>
    console.error(`The database can't be written: ${error.message}`),
  );
}

async function removeOld(db: Db, now: number, proven: number): Promise<void> {
  for (const table of SHORT_LIVED) {
    await db.deleteFrom(table).where('expiresAt', '<=', now).execute();
  }
  for (const table of LONG_LIVED) {
    await db.deleteFrom(table).where('expiresAt', '<=', proven).execute();
  }
  await db
    .deleteFrom('attempts')
    .where(({ eb, or, and }) =>
      or([
        // Later ones come from a clock that was ahead.
        eb('time', '>', now),
        and([eb('time', '<=', now - DAY), or([eb('key', '!=', SWEPT), eb('time', '<', proven)])]),
      ]),
    )
    .execute();
  await db.insertInto('attempts').values({ key: SWEPT, time: now }).execute();
}
