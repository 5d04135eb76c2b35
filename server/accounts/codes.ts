import { sql } from 'kysely';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import type { User } from '../database';
import { DAY, MINUTE } from '../time';
import { mailboxOf, type Address } from './addresses';
import { countAttempt } from './limits';
import { isKnownNetwork } from './passes';
import { randomDigits, sha256 } from './secrets';
import { findUserByAddress } from './users';

const LIFETIME = 10 * MINUTE;
const PAUSE = MINUTE;

/** Codes for one address in a day: few for one network, more for all strangers together. */
const SENT = { toNetwork: 10, toStrangers: 30 };

/** Codes that one account can ask for in a day. */
const SENT_FOR_USER = 20;

/** Wrong tries that end a code: few for one network, more for all, so that nobody ends another's. */
const WRONG_TRIES = { ofNetwork: 5, ofAll: 50 };

const hash = ({ value }: Address, code: string): string => sha256(`${value} ${code}`);

/**
 * Sends a new code. Many people may share a network, so only those who are strangers there count
 * together.
 */
export async function sendCode(
  backend: Backend & { ip: string; user?: User },
  address: Address,
): Promise<void> {
  const { db, ip, now, sender, smsPerDay, peoplePerNetwork, user } = backend;
  const mailbox = mailboxOf(address);
  const isOwner = await isKnownNetwork(backend, await findUserByAddress(db, address));
  const fromHere = `${mailbox} ${ip}`;
  const takeBack = await countAttempt(
    backend,
    [
      {
        key: `pause ${isOwner ? fromHere : mailbox}`,
        most: 1,
        within: PAUSE,
        reason: 'codeSentJustNow',
      },
      { key: `code ${fromHere}`, most: SENT.toNetwork, within: DAY },
      ...(isOwner ? [] : [{ key: `code ${mailbox}`, most: SENT.toStrangers, within: DAY }]),
      ...(user ? [{ key: `code ${user._id}`, most: SENT_FOR_USER, within: DAY }] : []),
      ...(user || isOwner ? [] : [{ key: `code ${ip}`, most: peoplePerNetwork, within: DAY }]),
      ...(address.channel === 'phone'
        ? [{ key: 'sms', most: smsPerDay, within: DAY, reason: 'smsUsedUp' } as const]
        : []),
    ],
    'codeTooManySent',
  );

  const code = randomDigits(6);
  const row = {
    codeHash: hash(address, code),
    sentAt: now(),
    expiresAt: now() + LIFETIME,
    wrong: 0,
  };
  await db
    .insertInto('codes')
    .values({ address: address.value, ...row })
    .onConflict((conflict) => conflict.column('address').doUpdateSet(row))
    .execute();
  try {
    await sender(address.channel, address.value, code);
  } catch (error) {
    // The limits are for codes that arrive.
    await dropCode(backend, address);
    await takeBack();
    throw error;
  }
}

/** Refuses a wrong code. A right one stays good until `dropCode`. */
export async function checkCode(
  backend: Backend & { ip: string },
  address: Address,
  code: string,
): Promise<void> {
  const { db, now, ip } = backend;
  const given = hash(address, code.trim());
  const sent = await db
    .selectFrom('codes')
    .select('codeHash')
    .where('address', '=', address.value)
    .where('expiresAt', '>', now())
    .executeTakeFirst();
  if (!sent) throw new Refusal(400, 'codeExpired');
  const key = `wrong ${sent.codeHash} ${ip}`;
  const takeBack = await countAttempt(backend, [
    { key, most: WRONG_TRIES.ofNetwork, within: LIFETIME, reason: 'codeTooManyWrong' },
  ]);
  // One statement compares and counts, so that guesses sent at once are counted too.
  const { rows } = await sql<{ isRight: number }>`
    update codes set wrong = wrong + case when "codeHash" = ${given} then 0 else 1 end
    where address = ${address.value} and "expiresAt" > ${now()} and wrong < ${WRONG_TRIES.ofAll}
    returning "codeHash" = ${given} as "isRight"`.execute(db);
  if (!rows[0]) throw new Refusal(400, 'codeExpired');
  if (!rows[0].isRight) throw new Refusal(400, 'codeWrong');
  await takeBack();
}

export async function dropCode({ db }: Backend, address: Address): Promise<void> {
  await db.deleteFrom('codes').where('address', '=', address.value).execute();
}
