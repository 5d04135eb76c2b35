import { DAY } from '../time';
import type { Db } from './tables';

const SHORT_LIVED = ['codes', 'captchas'] as const;
const LONG_LIVED = ['sessions', 'passes'] as const;

/**
 * Removes what has run out. Where the clock is ahead when the server starts, it is put right within
 * a day: only then goes what signs people in.
 */
export async function sweep(db: Db, now: number, upFor = performance.now()): Promise<void> {
  for (const table of [...SHORT_LIVED, ...(upFor < DAY ? [] : LONG_LIVED)]) {
    await db.deleteFrom(table).where('expiresAt', '<=', now).execute();
  }
  await db
    .deleteFrom('attempts')
    .where((where) => where.or([where('time', '<=', now - DAY), where('time', '>', now)]))
    .execute();
}
