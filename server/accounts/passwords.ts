import { readFileSync } from 'node:fs';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { alone, type Session, type User } from '../database';
import { DAY, MINUTE } from '../time';
import { dropCodes } from './codes';
import { countAttempt, siteOf, type Limit } from './limits';
import { deviceOf, forgetOthers, isKnownNetwork, type Origin } from './passes';
import { hashPassword, isPassword } from './secrets';
import { isOpen, replaceSessions } from './sessions';
import { changeUser } from './users';

type OwnCall = Backend & { user: User; session: Session };

const turns = new Map<string, Promise<unknown>>();

/**
 * Hashing is slow on purpose: passwords for one account wait for one another, and hold up no other
 * account. How many are tried is limited by `countAttempt()`, for all servers.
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

/** Whether a password is right. Each try is counted first, and a right one taken back. */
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

const COMMONEST = new Set(
  readFileSync(new URL('./common-passwords.txt', import.meta.url), 'utf8')
    .split('\n')
    .filter((line) => line && !line.startsWith('# ')),
);

/**
 * Whether a password is among the first that anybody tries. So are digits alone, such as a birthday
 * in any form or a phone number, and the ids that the account is known by.
 */
export const isCommon = (password: string, ...ids: (string | undefined)[]): boolean => {
  const tried = password.toLowerCase();
  const known = ids.map((id) => id?.toLowerCase());
  return /^[\p{Nd} ./-]+$/u.test(tried) || COMMONEST.has(tried) || known.includes(tried);
};

export function refuseCommon(password: string, ...ids: (string | undefined)[]): void {
  if (isCommon(password, ...ids)) throw new Refusal(400, 'passwordTooCommon');
}

/** Wrong passwords in a day for one account: from all strangers, or from one device of its owner. */
const WRONG_IN_A_DAY = 50;
/** The most of them from one site, save on the owner's devices: one stranger can't use up all. */
const WRONG_FROM_SITE = 16;

const fewAtOnce = (key: string): Limit => ({ key, most: 10, within: 15 * MINUTE });
const fewADay = (key: string, most = WRONG_IN_A_DAY): Limit => ({
  key,
  most,
  within: DAY,
  reason: 'passwordLocked',
});

/** Whether a password opens an account to somebody who isn't signed in. */
export async function trySignIn(
  call: Origin,
  userId: string,
  user: User | undefined,
  password: string,
): Promise<boolean> {
  const account = user?._id ?? userId;
  const device = await deviceOf(call, user);
  if (!device && isCommon(password, userId, user?.publicId))
    throw new Refusal(401, 'passwordOnlyOnKnownDevice');
  const isNeighbour = !device && (await isKnownNetwork(call, user));
  const where = device ? `on ${device}` : isNeighbour ? 'on known networks' : 'elsewhere';
  const limits = [
    // The account may be any typed text: it comes last, so that it can't imitate another key.
    fewAtOnce(`password from ${device ?? call.ip} of ${account}`),
    // Counts tries from many networks, or from made-up devices, together.
    fewADay(`password ${where} of ${account}`),
  ];
  if (!device) {
    // Known networks are counted apart: strangers elsewhere on the owner's site don't lock his home.
    const key = `password ${where} from site ${siteOf(call.ip)} of ${account}`;
    limits.unshift(fewADay(key, WRONG_FROM_SITE));
  }
  if (!device && !isNeighbour) {
    const key = `password from ${call.ip}`;
    limits.unshift({ key, most: call.peoplePerNetwork, within: 15 * MINUTE });
  }
  return tryPassword(call, account, password, user?.passwordHash, limits);
}

/** Whether a signed-in caller gives the right password of his own account. */
export function tryOwnPassword(call: OwnCall, password: string): Promise<boolean> {
  const { user, session } = call;
  const key = `own password ${user._id} ${session.signIn}`;
  const limits = [fewAtOnce(key), fewADay(`${key} in a day`)];
  return tryPassword(call, user._id, password, user.passwordHash, limits);
}

/**
 * Sets a new password, with any other changes to the account. All other sessions, and codes and
 * passes that could open the account, end; the caller gets a new session. If his own has ended
 * meanwhile, nothing changes.
 */
export async function changePassword(
  call: OwnCall & { client: string; ip: string },
  password: string,
  others: Partial<Omit<User, '_id'>> = {},
): Promise<{ user: User; token?: string }> {
  const { user, session } = call;
  refuseCommon(password, user.publicId, others.publicId);
  const passwordHash = await inTurn(user._id, () => hashPassword(password));
  return alone(call.db, [user._id], async (db) => {
    const within = { ...call, db };
    if (!(await isOpen(within, session))) throw new Refusal(401, 'sessionExpired');
    const changed = await changeUser(within, user, { ...others, passwordHash });
    const token = await replaceSessions(within, session);
    await forgetOthers(within, user, [call.client, call.ip, session.device]);
    await dropCodes(within, changed);
    return { user: changed, token };
  });
}
