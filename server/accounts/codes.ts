import { sql } from 'kysely';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { DAY, MINUTE } from '../time';
import type { Address } from './addresses';
import { countAttempt } from './limits';
import { randomDigits, sha256 } from './secrets';

const LIFETIME = 10 * MINUTE;
const WRONG_TRIES = 5;
const PAUSE = MINUTE;

const hash = ({ value }: Address, code: string): string => sha256(`${value} ${code}`);

/** Sends a new code; `sources` name who asks, for the daily limits. */
export async function sendCode(
  backend: Backend,
  address: Address,
  sources: string[],
): Promise<void> {
  const { db, now, sender } = backend;
  const sentBefore = await db
    .selectFrom('codes')
    .select('sentAt')
    .where('address', '=', address.value)
    .executeTakeFirst();
  if (sentBefore && now() - sentBefore.sentAt < PAUSE) {
    throw new Refusal(429, 'codeSentJustNow');
  }
  await countAttempt(
    backend,
    [
      { key: `code ${address.value}`, most: 10, within: DAY },
      ...sources.map((source) => ({ key: `code ${source}`, most: 20, within: DAY })),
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
    .onConflict((conflict) => conflict.doUpdateSet(row))
    .execute();
  try {
    await sender(address.channel, address.value, code);
  } catch (error) {
    // The pause is for codes that arrive.
    await dropCode(backend, address);
    throw error;
  }
}

/** Refuses a wrong code. A right one stays good until `dropCode`. */
export async function checkCode(
  { db, now }: Backend,
  address: Address,
  code: string,
): Promise<void> {
  const given = hash(address, code.trim());
  // One statement compares and counts, so that guesses sent at once are counted too.
  const { rows } = await sql<{ isRight: number }>`
    update codes set wrong = wrong + (codeHash <> ${given})
    where address = ${address.value} and expiresAt > ${now()} and wrong < ${WRONG_TRIES}
    returning codeHash = ${given} as isRight`.execute(db);
  if (!rows[0]) throw new Refusal(400, 'codeExpired');
  if (!rows[0].isRight) throw new Refusal(400, 'codeWrong');
}

export async function dropCode({ db }: Backend, address: Address): Promise<void> {
  await db.deleteFrom('codes').where('address', '=', address.value).execute();
}
