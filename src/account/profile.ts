import type { CallResult } from '@/platform/cloud';
import type { UserRecord } from '@/session/user';

const LEAST_PAUSE = 30_000;
const LIFETIME = 900_000;

export interface ProfileAge {
  /** When this screen last got the record, and when any did; 0 for never. */
  loaded: number;
  stored: number;
  /** Something has changed since. */
  isStale: boolean;
}

/** Whether it is time to ask the server for the record again. */
export function shouldRefreshProfile({ loaded, stored, isStale }: ProfileAge, now: number) {
  // A time that is still to come is from a clock that was ahead.
  const ageOf = (time: number) => (time > now ? Infinity : now - time);
  if (loaded > 0 && ageOf(loaded) < LEAST_PAUSE) return false;
  return isStale || ageOf(loaded) > LIFETIME || ageOf(stored) > LIFETIME;
}

export type Verdict = 'good' | 'elsewhere' | 'banned' | 'expired' | 'unknown';

/**
 * What the server's answer to a request for the profile says of the session. Only its own word
 * ends one: a lost network or a fault of the server says nothing.
 */
export function verdictOn(answer: CallResult<UserRecord>, storedCounter: number): Verdict {
  if (answer.code === 403) return 'banned';
  if (answer.code === 401) return 'expired';
  if (answer.code !== 0 || !answer.data) return 'unknown';
  return (answer.data.forceLogoutVersion ?? 0) > storedCounter ? 'elsewhere' : 'good';
}
