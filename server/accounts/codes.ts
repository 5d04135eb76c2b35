import { sql } from 'kysely';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { DAY, HOUR, MINUTE } from '../time';
import { mailboxOf, type Address } from './addresses';
import { deviceKey } from './devices';
import { countAttempt, type Limit } from './limits';
import { givePass, hasPass, ownerKey, type Origin } from './passes';
import { randomDigits, sha256 } from './secrets';
import { findUserByAddress } from './users';

const LIFETIME = 10 * MINUTE;
const PAUSE = MINUTE;

/** Codes for one address in a day: few for one network, more for all strangers together. */
const SENT = { toNetwork: 10, toStrangers: 30 };

/** Codes that one account can ask for in a day. */
const SENT_FOR_USER = 20;

/**
 * How much of a day's SMS strangers can ask for, and how much they and the signed-in together for
 * numbers that aren't their own. Whoever makes up numbers, or accounts to ask from, leaves the rest
 * to owners.
 */
const SMS_SHARE = { ofStrangers: 3 / 4, toOthers: 7 / 8 };

/** Wrong tries that end a code: few for one network, more for all, so that nobody ends another's. */
const WRONG_TRIES = { ofNetwork: 5, ofAll: 50 };

const hash = ({ value }: Address, code: string): string => sha256(`${value} ${code}`);

/** What a code's asker is known by when he types it. */
const askerKey = ({ user, deviceId, client }: Origin): string =>
  user?._id ?? deviceKey(deviceId) ?? client;

function smsLimits({ smsPerDay, user }: Origin, isOwner: boolean): Limit[] {
  const limit = (key: string, share: number): Limit => {
    const most = Math.max(1, Math.floor(smsPerDay * share));
    return { key, most, within: DAY, reason: 'smsUsedUp' };
  };
  const limits = [limit('sms', 1)];
  if (!isOwner) limits.push(limit('sms to others', SMS_SHARE.toOthers));
  if (!isOwner && !user) limits.push(limit('sms of strangers', SMS_SHARE.ofStrangers));
  return limits;
}

/**
 * Sends a new code. A stranger is counted alike whether or not the address has an account, so that
 * no answer tells him.
 */
export async function sendCode(call: Origin, address: Address): Promise<void> {
  const { db, ip, now, sender, peoplePerNetwork, user } = call;
  const mailbox = mailboxOf(address);
  const owner = await ownerKey(call, await findUserByAddress(db, address));
  const fromHere = `${mailbox} ${owner ?? ip}`;
  // Who only shares the owner's network would learn of the account by a pause of its own.
  const paused = owner && owner !== ip ? fromHere : mailbox;
  const limits: Limit[] = [
    { key: `pause ${paused}`, most: 1, within: PAUSE, reason: 'codeSentJustNow' },
    { key: `code ${fromHere}`, most: SENT.toNetwork, within: DAY },
  ];
  if (!owner) limits.push({ key: `code ${mailbox}`, most: SENT.toStrangers, within: DAY });
  if (user) limits.push({ key: `code ${user._id}`, most: SENT_FOR_USER, within: DAY });
  if (!owner && !user) {
    limits.push({ key: `code ${ip}`, most: peoplePerNetwork, within: HOUR, reason: 'tooOften' });
  }
  if (address.channel === 'phone') limits.push(...smsLimits(call, !!owner));
  const takeBack = await countAttempt(call, limits, 'codeTooManySent');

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
  await givePass({ ...call, client: askerKey(call) }, 'code', row.codeHash);
  try {
    await sender(address.channel, address.value, code);
  } catch (error) {
    // The limits are for codes that arrive.
    await dropCode(call, address);
    await takeBack();
    throw error;
  }
}

/**
 * Refuses a wrong code. A right one stays good until `dropCode`. Who had it sent has tries of his
 * own, which nobody else can use up.
 */
export async function checkCode(call: Origin, address: Address, code: string): Promise<void> {
  const { db, now, ip } = call;
  const given = hash(address, code.trim());
  const sent = await db
    .selectFrom('codes')
    .select('codeHash')
    .where('address', '=', address.value)
    .where('expiresAt', '>', now())
    .executeTakeFirst();
  if (!sent) throw new Refusal(400, 'codeExpired');
  const caller = askerKey(call);
  const isAsker = await hasPass({ ...call, client: caller }, 'code', sent.codeHash);
  const key = `wrong ${sent.codeHash} ${isAsker ? caller : ip}`;
  const takeBack = await countAttempt(call, [
    { key, most: WRONG_TRIES.ofNetwork, within: LIFETIME, reason: 'codeTooManyWrong' },
  ]);
  const most = WRONG_TRIES.ofAll + (isAsker ? WRONG_TRIES.ofNetwork : 0);
  // One statement compares and counts, so that guesses sent at once are counted too.
  const { rows } = await sql<{ isRight: number }>`
    update codes set wrong = wrong + case when "codeHash" = ${given} then 0 else 1 end
    where address = ${address.value} and "expiresAt" > ${now()} and wrong < ${most}
    returning "codeHash" = ${given} as "isRight"`.execute(db);
  if (!rows[0]) throw new Refusal(400, 'codeExpired');
  if (!rows[0].isRight) throw new Refusal(400, 'codeWrong');
  await takeBack();
}

export async function dropCode({ db }: Backend, address: Address): Promise<void> {
  await db.deleteFrom('codes').where('address', '=', address.value).execute();
}
