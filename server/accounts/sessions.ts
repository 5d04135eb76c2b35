import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { isFirstThisHour } from '../firstThisHour';
import { alone, type Db, type Session, type User } from '../database';
import { DAY, HOUR, MINUTE } from '../time';
import { countAttempt } from './limits';
import { keepPasses } from './passes';
import { randomHex, sha256 } from './secrets';

/** Counted from the last use: the app renews its token only in one hour of the day. */
const LIFETIME = 90 * DAY;

/** Values of `renewable`: the session has a successor, or was told to end without one. */
const RENEWED = 0;
const ENDING = -1;

interface Known {
  session: Session;
  user: User;
}

/** A session that is no longer good, but whose account may hear why. */
export type EndedCaller = Known & { state: 'banned' | 'elsewhere' };
export type Caller = { state: 'none' } | EndedCaller | (Known & { state: 'good' });

/**
 * Lengthens a session that is in use, and what its device and network are known by; ends the one
 * before it.
 */
async function keepSession(
  { db, now }: Pick<Backend, 'db' | 'now'>,
  session: Session,
  ip: string,
): Promise<void> {
  const expiresAt = now() + LIFETIME;
  if (session.replaces) await endReplaced({ db, now }, session);
  if (session.renewable > 0 && expiresAt - session.expiresAt > HOUR) {
    await db
      .updateTable('sessions')
      .set({ expiresAt })
      .where('tokenHash', '=', session.tokenHash)
      // A call beside this one may have told the session to end.
      .where('renewable', '=', 1)
      .execute();
    await keepPasses({ db, now }, session.user, [session.device, ip]);
  }
}

export async function findCaller({ db, now }: Backend, token: string, ip = ''): Promise<Caller> {
  if (!token) return { state: 'none' };
  const session = await db
    .selectFrom('sessions')
    .selectAll()
    .where('tokenHash', '=', sha256(token))
    .where('expiresAt', '>', now())
    .executeTakeFirst();
  if (!session) return { state: 'none' };
  const user = await db
    .selectFrom('users')
    .selectAll()
    .where('_id', '=', session.user)
    .executeTakeFirst();
  // The account was deleted after its session was read.
  if (!user) return { state: 'none' };

  if (user.blacklistTime !== null) return { state: 'banned', session, user };
  if (session.version < user.forceLogoutVersion) return { state: 'elsewhere', session, user };
  await keepSession({ db, now }, session, ip).catch((error: Error) => {
    // A full disk takes no change, but users can still read. The next call tries again.
    if (isFirstThisHour('session')) console.error(`A session wasn't lengthened: ${error.message}`);
  });
  return { state: 'good', session, user };
}

/** The id of a sign-in, shared by all its renewals. */
const newSignIn = (): string => randomHex(12);

async function storeSession(
  { db, now }: Backend,
  { user, device, signIn, version }: Pick<Session, 'user' | 'device' | 'signIn' | 'version'>,
  replaces = '',
): Promise<string> {
  const token = `v2_h5_${randomHex(32)}`;
  const tokenHash = sha256(token);
  await db
    .insertInto('sessions')
    .values({ tokenHash, user, device, signIn, version, replaces, expiresAt: now() + LIFETIME })
    .execute();
  return token;
}

async function endOnDevice(
  { db }: Backend,
  { user, device }: Pick<Session, 'user' | 'device'>,
): Promise<void> {
  await db.deleteFrom('sessions').where('user', '=', user).where('device', '=', device).execute();
}

const WAYS_IN = ['passwordHash', 'tel', 'email'] as const;

/**
 * Signs in on a device, and ends all other sessions of the account: also those on the same device,
 * of which somebody may have a copy. Refuses if the password or an address
 * of the account has changed since it was read.
 */
export const openSession = (backend: Backend, signedIn: User, deviceId = '') =>
  alone(backend.db, [signedIn._id], (db) => openWithin({ ...backend, db }, signedIn, deviceId));

async function openWithin(
  backend: Backend,
  signedIn: User,
  deviceId: string,
): Promise<{ user: User; token: string }> {
  const { db, now } = backend;
  // A device's identity is a proof like a password, so only its hash is stored.
  const device = sha256(deviceId);
  const elsewhere = await db
    .selectFrom('sessions')
    .select('tokenHash')
    .where('user', '=', signedIn._id)
    .where('device', '!=', device)
    .where('version', '>=', signedIn.forceLogoutVersion)
    .where('expiresAt', '>', now())
    .executeTakeFirst();
  const user = await db
    .updateTable('users')
    .set((row) => ({
      lastLoginTime: now(),
      forceLogoutVersion: row('forceLogoutVersion', '+', elsewhere ? 1 : 0),
    }))
    .where('_id', '=', signedIn._id)
    .where(({ and, eb }) =>
      and(WAYS_IN.map((field) => eb(field, 'is not distinct from', signedIn[field]))),
    )
    .returningAll()
    .executeTakeFirst();
  if (!user) throw new Refusal(401, 'sessionExpired');
  await endOnDevice(backend, { user: user._id, device });
  const token = await storeSession(backend, {
    user: user._id,
    device,
    signIn: newSignIn(),
    version: user.forceLogoutVersion,
  });
  return { user, token };
}

/** Ends a session after some time. One that ends earlier, or without a successor, stays so. */
async function endWithin(
  { db, now }: Pick<Backend, 'db' | 'now'>,
  tokenHash: string,
  time: number,
  renewable: typeof RENEWED | typeof ENDING,
): Promise<void> {
  const expiresAt = now() + time;
  const session = db.updateTable('sessions').where('tokenHash', '=', tokenHash);
  await session.set({ renewable }).where('renewable', '>', renewable).execute();
  await session.set({ expiresAt }).where('expiresAt', '>', expiresAt).execute();
}

/** Finds a session, unless it has run out or a sign-in elsewhere has ended it. */
const open = ({ db, now }: Backend, { tokenHash }: Session) =>
  db
    .selectFrom('sessions')
    .innerJoin('users', 'users._id', 'sessions.user')
    .select(['renewable', 'sessions.expiresAt'])
    .where('tokenHash', '=', tokenHash)
    .where('expiresAt', '>', now())
    .whereRef('version', '>=', 'forceLogoutVersion')
    .executeTakeFirst();

export const isOpen = async (backend: Backend, session: Session): Promise<boolean> =>
  !!(await open(backend, session));

/** Whether a session is open and not told to end: an ending one serves only calls under way. */
async function goesOn(backend: Backend, session: Session): Promise<boolean> {
  const found = await open(backend, session);
  if (!found || found.renewable === ENDING) return false;
  // A server of the version before marks an ending session as a renewed one, and gives it a minute.
  return found.renewable !== RENEWED || found.expiresAt > backend.now() + MINUTE;
}

/**
 * Changes the ways into the caller's own account, unless his session was ended while he proved who
 * he is.
 */
export const whileOpen = <T>(
  call: Backend & { session: Session },
  change: (db: Db) => Promise<T>,
): Promise<T> =>
  alone(call.db, [call.session.user], async (db) => {
    if (await goesOn({ ...call, db }, call.session)) return change(db);
    throw new Refusal(401, 'sessionExpired');
  });

/** Renewals of one sign-in in a day; the app makes one. */
const MOST_RENEWALS = 10;

/** At the first use of a renewed session: the one before serves calls under way for another day. */
const endReplaced = ({ db, now }: Pick<Backend, 'db' | 'now'>, session: Session): Promise<void> =>
  alone(db, [session.user], async (trx) => {
    const within = { db: trx, now };
    await trx
      .updateTable('sessions')
      .set({ replaces: '' })
      .where('tokenHash', '=', session.tokenHash)
      .execute();
    await endWithin(within, session.replaces, DAY, RENEWED);
  });

/**
 * Gives a new token. The old one stays good until the new one is used, since the answer may get
 * lost. A session that was told to end gets no successor.
 */
export async function renewSession(
  backend: Backend,
  session: Session,
  user: User,
): Promise<string> {
  const key = `renewal of ${user._id} ${session.signIn}`;
  await countAttempt(backend, [{ key, most: MOST_RENEWALS, within: DAY }]);
  return alone(backend.db, [user._id], async (db) => {
    const within = { ...backend, db };
    if (!(await goesOn(within, session))) throw new Refusal(401, 'sessionExpired');
    return storeSession(within, session, session.tokenHash);
  });
}

export async function endSession({ db }: Backend, { tokenHash }: Session): Promise<void> {
  await db.deleteFrom('sessions').where('tokenHash', '=', tokenHash).execute();
}

/** Signs an account out on a device. A session that is ending anyway ends alone. */
export const signOut = (backend: Backend, session: Session): Promise<void> =>
  alone(backend.db, [session.user], async (db) => {
    const within = { ...backend, db };
    return (await goesOn(within, session))
      ? endOnDevice(within, session)
      : endSession(within, session);
  });

/** This function and those below run only within `alone()`, or a renewal survives them. */
export async function endAllSessions({ db }: Backend, { _id }: User): Promise<void> {
  await db.deleteFrom('sessions').where('user', '=', _id).execute();
}

/** Ends an account's sessions; the caller's own in a minute, since it may have calls under way. */
export async function endSessions(within: Backend, session: Session): Promise<void> {
  await within.db
    .deleteFrom('sessions')
    .where('user', '=', session.user)
    .where('tokenHash', '!=', session.tokenHash)
    .execute();
  await endWithin(within, session.tokenHash, MINUTE, ENDING);
}

/** Ends an account's sessions and gives the caller a new one: copies of his old token end too. */
export async function replaceSessions(
  within: Backend,
  session: Session,
): Promise<string | undefined> {
  // A call beside this one may have told the session to end.
  const hasSuccessor = await goesOn(within, session);
  await endSessions(within, session);
  return hasSuccessor ? storeSession(within, { ...session, signIn: newSignIn() }) : undefined;
}
