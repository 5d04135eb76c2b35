import { callFunction } from '@/platform/cloud';
import type { ActionName, DataOf, FunctionName } from '@/platform/functions';
import { randomBytes, toHex } from '@/platform/random';
import { storage } from '@/platform/storage';
import { getSystemInfo } from '@/platform/system';

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
const REQUEST_TOKEN_LENGTH = 32;

export const generateSecureRandom = (length: number): string =>
  Array.from(randomBytes(length), (byte) => ALPHABET[byte % ALPHABET.length]).join('');

export function generateUUID(): string {
  const bytes = randomBytes(16);
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  return toHex(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** A public id to propose for a new account; it is no secret. */
export const generateRandomUserId = (): string =>
  Array.from({ length: 9 }, () => Math.floor(10 * Math.random())).join('');

export function simpleHash(text: string): string {
  let hash = 0;
  for (let index = 0; index < text.length; index++) {
    hash = (Math.imul(31, hash) + text.charCodeAt(index)) | 0;
  }
  return Math.abs(hash).toString(36);
}

function makeFingerprint(): string {
  const { platform, osName, screenWidth, screenHeight } = getSystemInfo();
  // The two empty parts are brand and model, which a browser doesn't tell.
  const description = ['', '', platform, osName, screenWidth || '', screenHeight || ''].join('|');
  const hash = simpleHash(description + generateSecureRandom(16));
  return `fp_${hash}_${Date.now().toString(36)}`;
}

function stored(key: string, make: () => string): string {
  const known = storage.get<string>(key);
  if (known) return known;
  const value = make();
  storage.set(key, value);
  return value;
}

/** Names this device to the backend; the same for every account, until the storage is wiped. */
export function getDeviceId(): string {
  const fingerprint = stored('deviceFingerprint', makeFingerprint);
  const id = stored('deviceId', () => `${getSystemInfo().platform}_${generateUUID()}`);
  return `${id}|${fingerprint}`;
}

export function generateCsrfToken(): string {
  const token = generateSecureRandom(REQUEST_TOKEN_LENGTH);
  storage.set('csrfToken', token);
  return token;
}

export function getCsrfToken(): string {
  const known = storage.get<string>('csrfToken');
  return known?.length === REQUEST_TOKEN_LENGTH ? known : generateCsrfToken();
}

/** A cloud call of the sign-in screen, marked with the request token. */
export const secureCloudCall = <N extends FunctionName, A extends ActionName<N>>(
  name: N,
  data: DataOf<N, A>,
) => callFunction<N, A>(name, { ...data, csrfToken: getCsrfToken() });
