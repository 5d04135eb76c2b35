import type { Backend } from '../backend';
import type { User } from '../database';
import { DAY, MINUTE } from '../time';
import { deviceKey } from './devices';
import { randomHex } from './secrets';

/**
 * A pass remembers for later calls what a client has proved: that it solved a captcha, typed a
 * certain code right, reads the messages of its account, signed in, or may take back a deletion.
 * Devices and networks hold passes too, for the accounts that were signed in there.
 */
const LIFETIME = {
  captcha: 2 * MINUTE,
  code: 10 * MINUTE,
  signIn: 10 * MINUTE,
  undelete: 10 * MINUTE,
  identity: 30 * MINUTE,
  network: 90 * DAY,
  device: 90 * DAY,
  guestName: DAY,
};

type Kind = keyof typeof LIFETIME;
type Holder = Backend & { client: string };

export async function givePass(holder: Holder, kind: Kind, subject: string): Promise<void> {
  const { db, client, now } = holder;
  const expiresAt = now() + LIFETIME[kind];
  await db
    .insertInto('passes')
    .values({ client, kind, subject, expiresAt })
    .onConflict((conflict) =>
      conflict.columns(['client', 'kind', 'subject']).doUpdateSet({ expiresAt }),
    )
    .execute();
}

export async function hasPass(holder: Holder, kind: Kind, subject: string): Promise<boolean> {
  const pass = await holder.db
    .selectFrom('passes')
    .select('expiresAt')
    .where('client', '=', holder.client)
    .where('kind', '=', kind)
    .where('subject', '=', subject)
    .where('expiresAt', '>', holder.now())
    .executeTakeFirst();
  return !!pass;
}

/** The subject of any pass of one kind that a holder has. */
async function subjectOf(holder: Holder, kind: Kind): Promise<string | undefined> {
  const pass = await holder.db
    .selectFrom('passes')
    .select('subject')
    .where('client', '=', holder.client)
    .where('kind', '=', kind)
    .where('expiresAt', '>', holder.now())
    .executeTakeFirst();
  return pass?.subject;
}

/** Uses a pass up; false when there was none. */
export async function takePass(holder: Holder, kind: Kind, subject: string): Promise<boolean> {
  const { numDeletedRows } = await holder.db
    .deleteFrom('passes')
    .where('client', '=', holder.client)
    .where('kind', '=', kind)
    .where('subject', '=', subject)
    .where('expiresAt', '>', holder.now())
    .executeTakeFirst();
  return numDeletedRows > 0n;
}

/** Where a call comes from, and who is signed in there. */
export type Origin = Holder & { ip: string; deviceId?: string; user?: User };

/** Remembers where an account was signed in, so that strangers' tries don't count against its owner. */
export async function knowOrigin(call: Origin, { _id }: User): Promise<void> {
  await givePass({ ...call, client: call.ip }, 'network', _id);
  const device = deviceKey(call.deviceId);
  if (device) await givePass({ ...call, client: device }, 'device', _id);
}

/** While an account is in use on a device and a network that know it, they go on to do so. */
export async function keepPasses(
  { db, now }: Pick<Backend, 'db' | 'now'>,
  account: string,
  clients: string[],
): Promise<void> {
  for (const kind of ['network', 'device'] as const) {
    await db
      .updateTable('passes')
      .set({ expiresAt: now() + LIFETIME[kind] })
      .where('client', 'in', clients)
      .where('kind', '=', kind)
      .where('subject', '=', account)
      .where('expiresAt', '>', now())
      .execute();
  }
}

export const isKnownNetwork = (call: Origin, user: User | undefined): Promise<boolean> =>
  // Asks even without an account, so that the time it takes doesn't tell whether there is one.
  hasPass({ ...call, client: call.ip }, 'network', user?._id ?? '');

/**
 * Ends all passes for an account but those whose holders are excepted: somebody may have got in who
 * shouldn't.
 */
export async function forgetOthers(
  { db }: Backend,
  { _id }: User,
  except: readonly string[] = [],
): Promise<void> {
  const passes = db.deleteFrom('passes').where('subject', '=', _id);
  await (except.length > 0 ? passes.where('client', 'not in', except) : passes).execute();
}

/** Whether any account was signed in on the caller's network: there, strangers are fewer. */
export const isSignInPlace = async (call: Origin): Promise<boolean> =>
  !!(await subjectOf({ ...call, client: call.ip }, 'network'));

/** The device that a call comes from, if this account was signed in there. */
export async function deviceOf(call: Origin, user: User | undefined): Promise<string | undefined> {
  // Asks even without an account, so that the time it takes doesn't tell whether there is one.
  const client = deviceKey(call.deviceId) ?? '';
  return (await hasPass({ ...call, client }, 'device', user?._id ?? '')) ? client : undefined;
}

/**
 * The key by which an account's owner is counted: the device, if the account was signed in there,
 * or else the account, if the call has its session. Undefined for anybody else.
 */
export async function ownPlace(call: Origin, user: User | undefined): Promise<string | undefined> {
  const device = await deviceOf(call, user);
  return device ?? (user?._id === call.user?._id ? user?._id : undefined);
}

/** The device that a call comes from, if any account was signed in there. */
export async function knownDevice(call: Origin): Promise<string | undefined> {
  const client = deviceKey(call.deviceId) ?? '';
  return (await subjectOf({ ...call, client }, 'device')) && client;
}

/**
 * A random name for a network, which is stored beside the words of its guests instead of its
 * address. Only the pass links the two, and it ends a day after its last use: a hash could be found
 * out by trying all addresses.
 */
export async function nameOfNetwork(call: Backend & { ip: string }): Promise<string> {
  const network = { ...call, client: call.ip };
  // The dash tells the name from an account's id, which has none.
  const name = (await subjectOf(network, 'guestName')) ?? `guest-${randomHex(4)}`;
  await givePass(network, 'guestName', name);
  return name;
}
