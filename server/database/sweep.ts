import { DAY } from '../time';
import type { Db } from './tables';

const SHORT_LIVED = ['codes', 'captchas'] as const;
const LONG_LIVED = ['sessions', 'passes'] as const;
/** The tables in which nothing stays for good. */
export const FLEETING = [...SHORT_LIVED, ...LONG_LIVED, 'attempts'] as const;

/** The key under which each sweep leaves its time among the attempts. */
const SWEPT = 'sweep';

/**
 * Removes rows that have run out. The clock may be ahead when the server starts, and is put right
 * within a day: so sessions and passes go only if they had run out by the time of a sweep that is a
 * day old. On a full disk all rows stay, and the server serves what it can.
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
        // Attempts from the future were counted while the clock was ahead.
        eb('time', '>', now),
        and([eb('time', '<=', now - DAY), or([eb('key', '!=', SWEPT), eb('time', '<', proven)])]),
      ]),
    )
    .execute();
  await db.insertInto('attempts').values({ key: SWEPT, time: now }).execute();
}
