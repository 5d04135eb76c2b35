import type { Backend } from '../backend';
import type { User } from '../database';
import { DAY, MINUTE } from '../time';
import { randomHex } from './secrets';

/**
 * A pass is the memory that a client has just proved something: that it solved a captcha, reads
 * the messages of an address or of its account, signed in, or may take back a deletion. It links calls that carry no link.
 */
const LIFETIME = {
  captcha: 2 * MINUTE,
  address: 10 * MINUTE,
  signIn: 10 * MINUTE,
  undelete: 10 * MINUTE,
  identity: 30 * MINUTE,
  network: 90 * DAY,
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

/** Remembers where an account was signed in, so that strangers' tries don't count against its owner. */
export const knowNetwork = (call: Backend & { ip: string }, { _id }: User): Promise<void> =>
  givePass({ ...call, client: call.ip }, 'network', _id);

export const isKnownNetwork = async (
  call: Backend & { ip: string },
  user: User | undefined,
): Promise<boolean> => !!user && hasPass({ ...call, client: call.ip }, 'network', user._id);

/**
 * What stands beside the words of a network's guests in the place of its address. Only the pass leads
 * from one to the other, and it ends a day after it was last asked for: a hash could be found out by
 * trying all addresses.
 */
export async function nameOfNetwork(call: Backend & { ip: string }): Promise<string> {
  const pass = await call.db
    .selectFrom('passes')
    .select('subject')
    .where('client', '=', call.ip)
    .where('kind', '=', 'guestName')
    .where('expiresAt', '>', call.now())
    .executeTakeFirst();
  // No account's id has a dash.
  const name = pass?.subject ?? `guest-${randomHex(4)}`;
  await givePass({ ...call, client: call.ip }, 'guestName', name);
  return name;
}
