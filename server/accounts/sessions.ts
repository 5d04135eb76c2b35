import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { isFirstThisHour } from '../firstThisHour';
import { alone, type Db, type Session, type User } from '../database';
import { DAY, HOUR, MINUTE } from '../time';
import { countAttempt } from './limits';
import { givePass } from './passes';
import { randomHex, sha256 } from './secrets';

/** The app renews its token only in one hour of the day, so a session lives from its last use. */
const LIFETIME = 90 * DAY;

/** What `renewable` says of a session that has a successor, and of one that gets none. */
const RENEWED = 0;
const ENDING = -1;

interface Known {
  session: Session;
  user: User;
}

/** A session that is no longer good, but whose account may hear why. */
export type EndedCaller = Known & { state: 'banned' | 'elsewhere' };
export type Caller = { state: 'none' } | EndedCaller | (Known & { state: 'good' });

/** Lengthens a session that is in use, and ends the one before it. */
async function keepSession(
  { db, now }: Pick<Backend, 'db' | 'now'>,
  session: Session,
): Promise<void> {
  const expiresAt = now() + LIFETIME;
  if (session.replaces) await endReplaced({ db, now }, session);
  if (session.renewable > 0 && expiresAt - session.expiresAt > HOUR) {
    await db
      .updateTable('sessions')
      .set({ expiresAt })
      .where('tokenHash', '=', session.tokenHash)
      // A call beside this one may have told it to end.
      .where('renewable', '=', 1)
      .execute();
  }
}

export async function findCaller({ db, now }: Backend, token: string): Promise<Caller> {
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
  // Deleted since its session was read.
  if (!user) return { state: 'none' };

  if (user.blacklistTime !== null) return { state: 'banned', session, user };
  if (session.version < user.forceLogoutVersion) return { state: 'elsewhere', session, user };
  await keepSession({ db, now }, session).catch((error: Error) => {
    // A full disk takes no change, but users can still read. The next call tries again.
    if (isFirstThisHour('session')) console.error(`A session wasn't lengthened: ${error.message}`);
  });
  return { state: 'good', session, user };
}

/** A mark for a sign-in, by which all its renewals are known, and which of two is the older one. */
const newSignIn = ({ now }: Backend): string => `${now()} ${randomHex(8)}`;

/** 0 for one that was made before the marks told it. */
function timeOf(signIn: string): number {
  const [time, rest] = signIn.split(' ');
  return rest ? Number(time) : 0;
}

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

const WAYS_IN = ['passwordHash', 'tel', 'email'] as const;

/**
 * Signs in on a device, which ends the sessions of all others. A password or an address that was
 * changed since the account was read opens nothing any more.
 */
export const openSession = (backend: Backend, signedIn: User, deviceId = '') =>
  alone(backend.db, [signedIn._id], (db) => openWithin({ ...backend, db }, signedIn, deviceId));

async function openWithin(
  backend: Backend,
  signedIn: User,
  deviceId: string,
): Promise<{ user: User; token: string }> {
  const { db, now } = backend;
  // The device's identity makes it known, so it is kept like a secret.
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
  const token = await storeSession(backend, {
    user: user._id,
    device,
    signIn: newSignIn(backend),
    version: user.forceLogoutVersion,
  });
  return { user, token };
}

/** One that ends earlier, or without a successor, stays so. */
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

/** Whether a session is good: none that has run out, or that a sign-in elsewhere has ended. */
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

/** Whether it also goes on: one that is ending only serves the calls that were under way. */
async function goesOn(backend: Backend, session: Session): Promise<boolean> {
  const found = await open(backend, session);
  if (!found || found.renewable === ENDING) return false;
  // A server of the version before marks an ending session as a renewed one, and gives it a minute.
  return found.renewable !== RENEWED || found.expiresAt > backend.now() + MINUTE;
}

/**
 * Changes the ways into the caller's own account, unless somebody has shut him out while he proved who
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

/** The old token serves another day, for calls that are under way. */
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
 * Gives a new token. The old one stays as good as it is until that is used: its answer may get lost. One
 * that was told to end in a minute gets no successor.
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
    // Who uses the app every day stays at home on his device.
    await givePass({ ...within, client: session.device }, 'device', user._id);
    return storeSession(within, session, session.tokenHash);
  });
}

/**
 * A new session for a caller whose own one is ending, and who has just proved to know the account's
 * password: the answer with his new token was lost.
 */
export const reopenSession = (backend: Backend, session: Session): Promise<string | undefined> =>
  alone(backend.db, [session.user], async (db) => {
    const within = { ...backend, db };
    const isEnding = (await open(within, session))?.renewable === ENDING;
    return isEnding ? storeSession(within, { ...session, signIn: newSignIn(within) }) : undefined;
  });

export async function endSession({ db }: Backend, { tokenHash }: Session): Promise<void> {
  await db.deleteFrom('sessions').where('tokenHash', '=', tokenHash).execute();
}

/**
 * Signs an account out on a device. It may have waited for a network, so a newer sign-in there goes on. A
 * session that has ended, or was told to end in a minute, takes no other with it.
 */
export const signOut = (backend: Backend, session: Session): Promise<void> =>
  alone(backend.db, [session.user], async (db) => {
    const within = { ...backend, db };
    const { tokenHash, user, device, signIn } = session;
    if (!(await goesOn(within, session))) return endSession(within, session);
    const sessions = await db
      .selectFrom('sessions')
      .select(['tokenHash', 'signIn'])
      .where('user', '=', user)
      .where('device', '=', device)
      .execute();
    const ended = sessions.filter(
      (one) =>
        one.tokenHash === tokenHash ||
        // The oldest sessions have no mark at all.
        (signIn && one.signIn === signIn) ||
        timeOf(one.signIn) < timeOf(signIn),
    );
    const hashes = ended.map((one) => one.tokenHash);
    await db.deleteFrom('sessions').where('tokenHash', 'in', hashes).execute();
  });

/** This and what follows: only while the account is locked by `alone`, or a renewal survives it. */
export async function endAllSessions({ db }: Backend, { _id }: User): Promise<void> {
  await db.deleteFrom('sessions').where('user', '=', _id).execute();
}

/** The caller's own session ends in a minute, for the calls that run beside this one. */
export async function endSessions(within: Backend, session: Session): Promise<void> {
  await within.db
    .deleteFrom('sessions')
    .where('user', '=', session.user)
    .where('tokenHash', '!=', session.tokenHash)
    .execute();
  await endWithin(within, session.tokenHash, MINUTE, ENDING);
}

/** The same, with a new session for the caller: whoever has copied the old one is out. */
export async function replaceSessions(
  within: Backend,
  session: Session,
): Promise<string | undefined> {
  // A call beside this one may have told it to end.
  const hasSuccessor = await goesOn(within, session);
  await endSessions(within, session);
  return hasSuccessor ? storeSession(within, { ...session, signIn: newSignIn(within) }) : undefined;
}
