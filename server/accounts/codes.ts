import { sql } from 'kysely';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { DAY, HOUR, MINUTE } from '../time';
import { mailboxOf, type Address } from './addresses';
import { deviceKey } from './devices';
import { countAttempt, type Limit } from './limits';
import { isOwner, isSignInPlace, type Origin } from './passes';
import { randomDigits, sha256 } from './secrets';
import { findUserByAddress } from './users';

const LIFETIME = 10 * MINUTE;
const PAUSE = MINUTE;

/** Codes for one address in a day: few from one network, more for all who are known alike. */
const SENT = { fromNetwork: 10, inAll: 30 };

/** Codes that one account can ask for in a day. */
const SENT_FOR_USER = 20;

/**
 * How much of a day's SMS each can ask for, together with those who are less known. Whoever makes up
 * numbers, or accounts to ask from, leaves the rest to owners.
 */
const SMS_SHARE = { stranger: 12 / 16, neighbour: 14 / 16, member: 15 / 16, owner: 1 };

/** Wrong tries that end a code: few for one network, more for all, so that nobody ends another's. */
const WRONG_TRIES = { ofNetwork: 5, ofAll: 50 };

const hash = ({ value }: Address, code: string): string => sha256(`${value} ${code}`);

/** What a code's asker is known by when he types it. */
const askerKey = ({ user, deviceId, client }: Origin): string =>
  user?._id ?? deviceKey(deviceId) ?? client;

/**
 * How well the server knows who asks for a code. Only on his own device or in his own session is
 * anybody an owner: all others get one answer, whether or not an address has an account.
 */
async function standingOf(call: Origin, address: Address): Promise<keyof typeof SMS_SHARE> {
  if (await isOwner(call, await findUserByAddress(call.db, address))) return 'owner';
  if (call.user) return 'member';
  return (await isSignInPlace(call)) ? 'neighbour' : 'stranger';
}

/** Sends a new code. The ones that others have had sent to the address stay good. */
export async function sendCode(call: Origin, address: Address): Promise<void> {
  const { db, ip, now, sender, peoplePerNetwork, smsPerDay, user } = call;
  const mailbox = mailboxOf(address);
  const standing = await standingOf(call, address);
  const isOwner = standing === 'owner';
  const limits: Limit[] = [
    {
      key: `pause ${mailbox}${isOwner ? ' of owner' : ''}`,
      most: 1,
      within: PAUSE,
      reason: 'codeSentJustNow',
    },
    { key: `code ${mailbox} for ${standing}`, most: SENT.inAll, within: DAY },
  ];
  if (!isOwner) limits.push({ key: `code ${mailbox} ${ip}`, most: SENT.fromNetwork, within: DAY });
  if (user) limits.push({ key: `code ${user._id}`, most: SENT_FOR_USER, within: DAY });
  if (!isOwner && !user) {
    limits.push({ key: `code ${ip}`, most: peoplePerNetwork, within: HOUR, reason: 'tooOften' });
  }
  if (address.channel === 'phone') {
    for (const [who, share] of Object.entries(SMS_SHARE)) {
      if (share < SMS_SHARE[standing]) continue;
      const most = Math.max(1, Math.floor(smsPerDay * share));
      limits.push({ key: `sms for ${who}`, most, within: DAY, reason: 'smsUsedUp' });
    }
  }
  const takeBack = await countAttempt(call, limits, 'codeTooManySent');

  const code = randomDigits(6);
  const asker = askerKey(call);
  const row = {
    codeHash: hash(address, code),
    sentAt: now(),
    expiresAt: now() + LIFETIME,
    wrong: 0,
  };
  await db
    .insertInto('codes')
    .values({ address: address.value, asker, ...row })
    .onConflict((conflict) => conflict.columns(['address', 'asker']).doUpdateSet(row))
    .execute();
  try {
    await sender(address.channel, address.value, code);
  } catch (error) {
    // The limits are for codes that arrive.
    await dropCode(call, address, asker);
    await takeBack();
    throw error;
  }
}

/**
 * Refuses a wrong code. A right one stays good until `dropCode`. Who had one sent has tries of his
 * own, which nobody else can use up; he, like anybody, may also type the newest.
 */
export async function checkCode(call: Origin, address: Address, code: string): Promise<void> {
  const { db, now, ip } = call;
  const given = hash(address, code.trim());
  const caller = askerKey(call);
  const codes = await db
    .selectFrom('codes')
    .select(['codeHash', 'asker'])
    .where('address', '=', address.value)
    .where('expiresAt', '>', now())
    .orderBy('sentAt', 'desc')
    .execute();
  const [newest] = codes;
  const own = codes.find(({ asker }) => asker === caller);
  const sent = newest?.codeHash === given ? newest : (own ?? newest);
  if (!sent) throw new Refusal(400, 'codeExpired');
  const { asker } = sent;
  const key = `wrong ${sent.codeHash} ${asker === caller ? caller : ip}`;
  const takeBack = await countAttempt(call, [
    { key, most: WRONG_TRIES.ofNetwork, within: LIFETIME, reason: 'codeTooManyWrong' },
  ]);
  const most = WRONG_TRIES.ofAll + (asker === caller ? WRONG_TRIES.ofNetwork : 0);
  // One statement compares and counts, so that guesses sent at once are counted too.
  const { rows } = await sql<{ isRight: number }>`
    update codes set wrong = wrong + case when "codeHash" = ${given} then 0 else 1 end
    where address = ${address.value} and asker = ${asker}
      and "expiresAt" > ${now()} and wrong < ${most}
    returning "codeHash" = ${given} as "isRight"`.execute(db);
  if (!rows[0]) throw new Refusal(400, 'codeExpired');
  if (!rows[0].isRight) throw new Refusal(400, 'codeWrong');
  await takeBack();
}

/** Ends the code that somebody has had sent to an address, or all of them. */
export async function dropCode({ db }: Backend, { value }: Address, asker?: string): Promise<void> {
  const codes = db.deleteFrom('codes').where('address', '=', value);
  await (asker === undefined ? codes : codes.where('asker', '=', asker)).execute();
}
