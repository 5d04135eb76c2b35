import type { Backend } from '../backend';
import type { User } from '../database';
import { MINUTE } from '../time';
import { countAttempt } from './limits';
import { isPassword } from './secrets';

/**
 * Whether a password is the account's. Wrong ones count for each of the given keys, and too many
 * within a quarter of an hour are refused.
 */
export async function tryPassword(
  backend: Backend,
  user: User | undefined,
  password: string,
  mostWrong: Record<string, number>,
): Promise<boolean> {
  const limits = Object.entries(mostWrong).map(([key, most]) => ({
    key: `password ${key}`,
    most,
    within: 15 * MINUTE,
  }));
  const takeBack = await countAttempt(backend, limits, 'passwordTooManyWrong');
  const isRight = await isPassword(password, user?.passwordHash);
  if (isRight) await takeBack();
  return isRight;
}

/** The same for the own account of a caller who is signed in. */
export const tryOwnPassword = (
  call: Backend & { user: User },
  password: string,
): Promise<boolean> => tryPassword(call, call.user, password, { [call.user._id]: 10 });
