import { sql, type ExpressionBuilder, type SqlBool } from 'kysely';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { Backend } from '../backend';
import { alone, type Db, type Tables, type User } from '../database';
import { idiomOf } from '../database/idioms';
import { removeAll, type Storage } from '../files/storeFile';
import { DAY } from '../time';
import type { Address } from './addresses';
import { randomDigits, randomHex } from './secrets';

/** 24 characters: the longest public id has 20, so none can be taken for an `_id`. */
const newId = () => randomHex(12);

export const PUBLIC_ID = /^[A-Za-z0-9_]{4,20}$/;

/** An account as the app keeps it. */
export const forApp = (user: User) => ({
  _id: user._id,
  id: user.publicId,
  userId: user.publicId,
  nickname: user.nickname,
  avatar: user.avatar,
  gender: user.gender,
  birthDate: user.birthDate,
  bio: user.bio,
  tel: user.tel ?? '',
  email: user.email ?? '',
  hasPassword: !!user.passwordHash,
  isAdmin: !!user.isAdmin,
  // The mine tab takes this field for the administrators' right.
  hasCompletedProfile: !!user.isAdmin,
  languagePreference: user.languagePreference,
  forceLogoutVersion: user.forceLogoutVersion,
  registerTime: user.registerTime,
});

export const findUser = (db: Db, id: string): Promise<User | undefined> =>
  db
    .selectFrom('users')
    .selectAll()
    .where((where) => where.or([where('_id', '=', id), where('publicId', '=', id)]))
    .executeTakeFirst();

export const findUserByAddress = (db: Db, { field, value }: Address): Promise<User | undefined> =>
  db.selectFrom('users').selectAll().where(field, '=', value).executeTakeFirst();

/** Whether an id is the caller's or nobody's: after a change the app may still send the old one. */
export async function isCallerOrNobody(db: Db, caller: User, id: unknown): Promise<boolean> {
  if (typeof id !== 'string' || !id || id === caller._id || id === caller.publicId) return true;
  return !(await findUser(db, id));
}

/** Fields that change only if they are still as read: of several calls at once one changes them. */
const CHANGED_BY_ONE = ['idChangedAt', 'passwordHash'] as const;

/** Fails as overtaken if the account has gone, or a field of `CHANGED_BY_ONE` has changed. */
export async function changeUser(
  { db, now }: Backend,
  user: User,
  changes: Partial<Omit<User, '_id'>>,
): Promise<User> {
  const asRead = CHANGED_BY_ONE.filter((field) => field in changes);
  return db
    .updateTable('users')
    .set({ ...changes, updateTime: now() })
    .where('_id', '=', user._id)
    .where(isKept)
    .where(({ eb, and }) =>
      and(asRead.map((field) => eb(field, 'is not distinct from', user[field]))),
    )
    .returningAll()
    .executeTakeFirstOrThrow();
}

export async function createUser(
  { db, now }: Backend,
  fields: Partial<Omit<User, '_id'>> & Pick<User, 'publicId'>,
): Promise<User> {
  const time = now();
  return db
    .insertInto('users')
    .values({ _id: newId(), registerTime: time, updateTime: time, ...fields })
    .returningAll()
    .executeTakeFirstOrThrow();
}

/** The wished id when it is well formed and free, else a random one. */
export async function freePublicId(db: Db, wished = ''): Promise<string> {
  let id = PUBLIC_ID.test(wished) ? wished : randomDigits(9);
  while (await findUser(db, id)) id = randomDigits(9);
  return id;
}

/** False when there is no such account. */
export async function makeAdministrator(db: Db, id: string): Promise<boolean> {
  const user = await findUser(db, id);
  if (!user) return false;
  await db.updateTable('users').set({ isAdmin: 1 }).where('_id', '=', user._id).execute();
  return true;
}

/**
 * Begins the name of a deleted account, which stays beside its words. Until all else is removed, the
 * account itself has this name too; no other account's id has a dash.
 */
export const DELETED = 'deleted-';

/** Whether an account isn't being deleted. */
export const isKept = sql<SqlBool>`"publicId" not like ${sql.lit(`${DELETED}%`)}`;

/** Leaves no way into an account. Fails as overtaken if it has gone, or its deletion was taken back. */
const closeAccount = (db: Db, { _id, deleteRequestedAt }: User): Promise<void> =>
  alone(db, [_id], async (trx) => {
    await trx
      .updateTable('users')
      .set({ publicId: `${DELETED}${randomHex(4)}`, tel: null, email: null, passwordHash: null })
      .where('_id', '=', _id)
      .where('deleteRequestedAt', 'is not distinct from', deleteRequestedAt)
      .where(isKept)
      .returning('_id')
      .executeTakeFirstOrThrow();
    await trx.deleteFrom('sessions').where('user', '=', _id).execute();
    await trx.deleteFrom('passes').where('subject', '=', _id).execute();
  });

/** In a query for files, the users whose picture a file is. */
export const usersOfPicture = (db: Db, files: ExpressionBuilder<Tables, 'files'>) =>
  files
    .selectFrom('users')
    .select('_id')
    // An index on an expression is only used in a comparison with another expression.
    .where(idiomOf(db).behind('avatar', '/api/files/'), '=', sql<string>`files.path || ''`);

/**
 * Pictures that somebody has sent as the team, or chosen for other users, belong to them, and outlive
 * his account.
 */
async function keepTeamPictures(db: Db, _id: string): Promise<void> {
  const sent = db
    .selectFrom('messages')
    .select('image')
    .where((where) => where.and({ sender: _id, senderType: 'admin' }));
  await db
    .updateTable('files')
    .set({ owner: null })
    .where('owner', '=', _id)
    .where((files) =>
      files.or([
        files('path', 'in', sent),
        files.exists(usersOfPicture(db, files).where('_id', '!=', _id)),
      ]),
    )
    .execute();
}

/** Removes a closed account. Everything that refers to it goes with its row, files lie outside. */
async function removeAccount(storage: Storage, _id: string): Promise<void> {
  await keepTeamPictures(storage.db, _id);
  const files = storage.db.selectFrom('files').select('path').where('owner', '=', _id);
  await removeAll(storage, files);
  const late = await storage.db.transaction().execute(async (trx) => {
    // A call that was under way may have brought another file.
    const owned = await trx.selectFrom('files').select('path').where('owner', '=', _id).execute();
    // The words that it has added to the shared file stay, and can still be taken back together.
    const account = trx.selectFrom('users').select('publicId').where('_id', '=', _id);
    await trx
      .updateTable('sinicizations')
      .set({ user: null, guest: account })
      .where('user', '=', _id)
      .execute();
    await trx.deleteFrom('users').where('_id', '=', _id).execute();
    return owned;
  });
  await Promise.all(late.map(({ path }) => rm(join(storage.uploadsDir, path), { force: true })));
}

/**
 * Nobody gets into the account from the first moment on. What it has made goes in parts, which may
 * take seconds; if that is cut short, `finishDeletions()` removes the rest.
 */
export async function deleteUser(storage: Storage, user: User): Promise<void> {
  await closeAccount(storage.db, user);
  await removeAccount(storage, user._id);
}

/** Removes what is left of accounts whose deletion was cut short, as by the end of a server. */
export async function finishDeletions(storage: Storage): Promise<void> {
  const closed = storage.db
    .selectFrom('users')
    .select('_id')
    .where(({ not }) => not(isKept));
  for (const { _id } of await closed.execute()) await removeAccount(storage, _id);
}

const DELETION_WAIT = 7 * DAY;

/** Whole days until an applied-for deletion may be confirmed; 0 without one. */
export async function deletionDaysLeft(backend: Backend, user: User): Promise<number> {
  const now = backend.now();
  let requestedAt = user.deleteRequestedAt ?? 0;
  if (requestedAt > now) {
    // The clock was ahead: the wait begins now.
    requestedAt = now;
    await changeUser(backend, user, { deleteRequestedAt: now });
  }
  return Math.max(0, Math.ceil((requestedAt + DELETION_WAIT - now) / DAY));
}
