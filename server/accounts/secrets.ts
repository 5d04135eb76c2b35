import { createHash, randomBytes, randomInt, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

const KEY_LENGTH = 64;

export const randomHex = (bytes: number): string => randomBytes(bytes).toString('hex');

export const randomDigits = (length: number): string =>
  Array.from({ length }, () => randomInt(10)).join('');

export const sha256 = (text: string): string => createHash('sha256').update(text).digest('hex');

const scryptKey = promisify<string, Buffer, number, Buffer>(scrypt);

/** Two passwords at a time: Node has four threads for slow work, and files mustn't wait. */
const lanes = [Promise.resolve(), Promise.resolve()];
let turn = 0;

function stretch(password: string, salt: Buffer): Promise<Buffer> {
  const lane = turn++ % lanes.length;
  const key = (lanes[lane] as Promise<void>).then(() =>
    scryptKey(password.normalize(), salt, KEY_LENGTH),
  );
  lanes[lane] = key.then(
    () => {},
    () => {},
  );
  return key;
}

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${(await stretch(password, salt)).toString('hex')}`;
}

const NOBODYS = `${'0'.repeat(32)}:${'0'.repeat(KEY_LENGTH * 2)}`;

/** Takes as long where there is no stored password, so that the time doesn't tell it. */
export async function isPassword(password: string, stored?: string | null): Promise<boolean> {
  const [salt = '', key = ''] = (stored ?? NOBODYS).split(':');
  const given = await stretch(password, Buffer.from(salt, 'hex'));
  return timingSafeEqual(given, Buffer.from(key, 'hex')) && !!stored;
}
