import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { alone, type Session, type User } from '../database';
import { DAY, HOUR, MINUTE } from '../time';
import { randomHex, sha256 } from './secrets';

/** The app renews its token only in one hour of the day, so a session lives from its last use. */
const LIFETIME = 90 * DAY;

interface Known {
  session: Session;
  user: User;
}

/** A session that is no longer good, but whose account may hear why. */
export type EndedCaller = Known & { state: 'banned' | 'elsewhere' };
export type Caller = { state: 'none' } | EndedCaller | (Known & { state: 'good' });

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
  const expiresAt = now() + LIFETIME;
  if (session.renewable && expiresAt - session.expiresAt > HOUR) {
    await db
      .updateTable('sessions')
      .set({ expiresAt })
      .where('tokenHash', '=', session.tokenHash)
      // A call beside this one may have told it to end.
      .where('renewable', '=', 1)
      .execute();
  }
  return { state: 'good', session, user };
}

async function storeSession(
  { db, now }: Backend,
  { user, device, signIn, version }: Pick<Session, 'user' | 'device' | 'signIn' | 'version'>,
): Promise<string> {
  const token = `v2_h5_${randomHex(32)}`;
  const tokenHash = sha256(token);
  await db
    .insertInto('sessions')
    .values({ tokenHash, user, device, signIn, version, expiresAt: now() + LIFETIME })
    .execute();
  return token;
}

/**
 * Signs in on a device, which ends the sessions of all others. A password that was changed since
 * the account was read opens nothing any more.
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
    .where('passwordHash', 'is not distinct from', signedIn.passwordHash)
    .returningAll()
    .executeTakeFirst();
  if (!user) throw new Refusal(401, 'sessionExpired');
  const token = await storeSession(backend, {
    user: user._id,
    device,
    signIn: randomHex(16),
    version: user.forceLogoutVersion,
  });
  return { user, token };
}

/** One that ends earlier stays as it is. */
async function endSoon({ db, now }: Backend, session: Session, after: number): Promise<void> {
  const expiresAt = now() + after;
  await db
    .updateTable('sessions')
    .set({ expiresAt, renewable: 0 })
    .where('tokenHash', '=', session.tokenHash)
    .where('expiresAt', '>', expiresAt)
    .execute();
}

/** Whether a session is good now, and still will be after some time. */
export async function isOpen({ db, now }: Backend, { tokenHash }: Session, after = 0) {
  const found = db
    .selectFrom('sessions')
    .select('user')
    .where('tokenHash', '=', tokenHash)
    .where('expiresAt', '>', now() + after);
  return !!(await found.executeTakeFirst());
}

/**
 * Gives a new token; the old one stays good for a day, for calls that are under way. One that was
 * told to end in a minute gets no successor.
 */
export const renewSession = (backend: Backend, session: Session, user: User): Promise<string> =>
  alone(backend.db, [user._id], async (db) => {
    const within = { ...backend, db };
    if (!(await isOpen(within, session, MINUTE))) throw new Refusal(401, 'sessionExpired');
    await endSoon(within, session, DAY);
    return storeSession(within, session);
  });

export async function endSession({ db }: Backend, { tokenHash }: Session): Promise<void> {
  await db.deleteFrom('sessions').where('tokenHash', '=', tokenHash).execute();
}

export async function endSessionsOfDevice({ db }: Backend, { user, device }: Session) {
  await db.deleteFrom('sessions').where('user', '=', user).where('device', '=', device).execute();
}

/** Ends what one sign-in has opened, by whatever token; a newer sign-in on the device goes on. */
export async function endSignIn({ db }: Backend, { user, device, signIn }: Session) {
  await db
    .deleteFrom('sessions')
    .where('user', '=', user)
    .where('device', '=', device)
    .where('signIn', '=', signIn)
    .execute();
}

export async function endAllSessions({ db }: Backend, user: User): Promise<void> {
  await db.deleteFrom('sessions').where('user', '=', user._id).execute();
}

export async function endOtherSessions({ db }: Backend, { user, tokenHash }: Session) {
  await db
    .deleteFrom('sessions')
    .where('user', '=', user)
    .where('tokenHash', '!=', tokenHash)
    .execute();
}

/** For the calls that run beside the one that ended the session. */
export const endInAMinute = (backend: Backend, session: Session) =>
  endSoon(backend, session, MINUTE);
