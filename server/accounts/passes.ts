import type { Backend } from '../backend';
import type { Session, User } from '../database';
import { DAY, MINUTE } from '../time';
import { deviceKey } from './devices';
import { randomHex } from './secrets';

/**
 * A pass is the memory that a client has proved something: that it solved a captcha, reads the
 * messages of an address or of its account, signed in, or may take back a deletion. It links calls
 * that carry no link. Devices and networks hold passes too.
 */
const LIFETIME = {
  captcha: 2 * MINUTE,
  address: 10 * MINUTE,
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

/** What a holder's pass of one kind is for, where any will do. */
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

export const isKnownNetwork = (call: Origin, user: User | undefined): Promise<boolean> =>
  // Looks also where there is no account, so that the time it takes tells nothing.
  hasPass({ ...call, client: call.ip }, 'network', user?._id ?? '');

/** Ends what other devices and networks are known for, where a former password may have opened the account. */
export async function forgetOtherOrigins(
  { db, ip }: Origin,
  { user, device }: Pick<Session, 'user' | 'device'>,
): Promise<void> {
  await db
    .deleteFrom('passes')
    .where('subject', '=', user)
    .where('kind', 'in', ['network', 'device'])
    .where('client', 'not in', [ip, device])
    .execute();
}

/** Where somebody has signed in, strangers are fewer. */
export const isSignInPlace = async (call: Origin): Promise<boolean> =>
  !!(await subjectOf({ ...call, client: call.ip }, 'network'));

/** Whether a call comes from the account itself, or from a device where it was signed in. */
export async function isOwner(call: Origin, user: User | undefined): Promise<boolean> {
  // Looks also where there is no account, so that the time it takes tells nothing.
  const client = deviceKey(call.deviceId) ?? '';
  const isKnownDevice = await hasPass({ ...call, client }, 'device', user?._id ?? '');
  return !!user && (isKnownDevice || user._id === call.user?._id);
}

/** The device that a call comes from, if any account was signed in there. */
export async function knownDevice(call: Origin): Promise<string | undefined> {
  const device = deviceKey(call.deviceId) ?? '';
  return (await subjectOf({ ...call, client: device }, 'device')) && device;
}

/**
 * What stands beside the words of a network's guests in the place of its address. Only the pass leads
 * from one to the other, and it ends a day after it was last asked for: a hash could be found out by
 * trying all addresses.
 */
export async function nameOfNetwork(call: Backend & { ip: string }): Promise<string> {
  const network = { ...call, client: call.ip };
  // No account's id has a dash.
  const name = (await subjectOf(network, 'guestName')) ?? `guest-${randomHex(4)}`;
  await givePass(network, 'guestName', name);
  return name;
}
