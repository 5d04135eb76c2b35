import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { alone, type Session, type User } from '../database';
import { DAY, MINUTE } from '../time';
import { deviceKey } from './devices';
import { countAttempt, type Limit } from './limits';
import { forgetOtherOrigins, isKnownNetwork, isOwner, type Origin } from './passes';
import { hashPassword, isPassword } from './secrets';
import { endOtherSessions, isOpen } from './sessions';
import { changeUser } from './users';

const turns = new Map<string, Promise<unknown>>();

/**
 * Hashing is slow on purpose, so one account's passwords wait for one another, not all others'. How
 * many are tried is counted in the database, for all servers; this only spreads the work of one.
 */
async function inTurn<T>(account: string, run: () => Promise<T>): Promise<T> {
  const turn = (turns.get(account) ?? Promise.resolve()).then(run, run);
  turns.set(account, turn);
  try {
    return await turn;
  } finally {
    if (turns.get(account) === turn) turns.delete(account);
  }
}

/** Counted before it is checked; a right one is taken back. */
async function tryPassword(
  backend: Backend,
  account: string,
  password: string,
  stored: string | null | undefined,
  limits: Limit[],
): Promise<boolean> {
  const takeBack = await countAttempt(backend, limits, 'passwordTooManyWrong');
  const isRight = await inTurn(account, () => isPassword(password, stored));
  if (isRight) await takeBack();
  return isRight;
}

/** Whether a password opens an account to somebody who isn't signed in. */
export async function trySignIn(
  call: Origin,
  userId: string,
  user: User | undefined,
  password: string,
): Promise<boolean> {
  const account = user?._id ?? userId;
  const within = 15 * MINUTE;
  const isOwn = await isOwner(call, user);
  const isNeighbour = !isOwn && (await isKnownNetwork(call, user));
  const from = (isOwn && deviceKey(call.deviceId)) || call.ip;
  const where = isOwn ? 'on own devices' : isNeighbour ? 'on known networks' : 'elsewhere';
  const limits: Limit[] = [
    // What was typed comes last, so that it can't pass for another key.
    { key: `password from ${from} of ${account}`, most: 10, within },
    // From many networks, or from devices that anybody can make up.
    { key: `password ${where} of ${account}`, most: 50, within: DAY, reason: 'passwordLocked' },
  ];
  if (!isOwn && !isNeighbour) {
    limits.unshift({ key: `password from ${call.ip}`, most: call.peoplePerNetwork, within });
  }
  return tryPassword(call, account, password, user?.passwordHash, limits);
}

/** The same for the own account of a caller who is signed in. */
export const tryOwnPassword = (
  call: Backend & { user: User },
  password: string,
): Promise<boolean> =>
  tryPassword(call, call.user._id, password, call.user.passwordHash, [
    { key: `own password ${call.user._id}`, most: 10, within: 15 * MINUTE },
  ]);

export const hashOwnPassword = ({ user }: { user: User }, password: string): Promise<string> =>
  inTurn(user._id, () => hashPassword(password));

/** Ends all other sessions; one that was itself ended meanwhile changes nothing. */
export async function changePassword(
  call: Origin & { user: User; session: Session },
  password: string,
): Promise<void> {
  const { user, session } = call;
  const passwordHash = await hashOwnPassword(call, password);
  await alone(call.db, [user._id], async (db) => {
    const within = { ...call, db };
    if (!(await isOpen(within, session))) throw new Refusal(401, 'sessionExpired');
    await changeUser(within, user, { passwordHash });
    await endOtherSessions(within, session);
    await forgetOtherOrigins(within, session);
  });
}
