import type { CallResult } from '@/platform/cloud';
import type { UserRecord } from '@/session/user';

const LEAST_PAUSE = 30_000;
const LIFETIME = 900_000;

export interface ProfileAge {
  /** When this screen last loaded the record, and when any screen did; 0 for never. */
  loaded: number;
  stored: number;
  /** The record has changed since. */
  isStale: boolean;
}

/** Whether it is time to ask the server for the record again. */
export function shouldRefreshProfile({ loaded, stored, isStale }: ProfileAge, now: number) {
  // A time in the future was stored while the clock was ahead: the record counts as old.
  const ageOf = (time: number) => (time > now ? Infinity : now - time);
  if (loaded > 0 && ageOf(loaded) < LEAST_PAUSE) return false;
  return isStale || ageOf(loaded) > LIFETIME || ageOf(stored) > LIFETIME;
}

export type Verdict = 'good' | 'elsewhere' | 'banned' | 'expired' | 'unknown';

/**
 * The meaning of an answer to `getProfile` for the session. Only the server's own refusal ends it,
 * never a lost network or a server error.
 */
export function verdictOn(
  answer: CallResult<{ data?: UserRecord }>,
  storedCounter: number,
): Verdict {
  if (answer.code === 403) return 'banned';
  if (answer.code === 401) return 'expired';
  if (answer.code !== 0 || !answer.data) return 'unknown';
  return (answer.data.forceLogoutVersion ?? 0) > storedCounter ? 'elsewhere' : 'good';
}
