import type { BrowserContext } from '@playwright/test';
import { newPhone, TestDevice } from '../server/testDevice';
import type { TestServer } from '../server/testing';

type Stored = Record<string, unknown>;

/** A phone whose user has agreed to the privacy policy. */
export const AGREED: Stored = { privacyAgreed: true };

/** Fills the storage of a device that the app hasn't run on yet. */
export const store = (context: BrowserContext, stored: Stored): Promise<unknown> =>
  context.addInitScript((values) => {
    if (localStorage.length > 0) return;
    for (const [key, value] of Object.entries(values)) {
      localStorage.setItem(key, JSON.stringify(value));
    }
  }, stored);

/** Lets the next code be asked for without a minute's wait. */
export async function endPauses(server: TestServer): Promise<void> {
  const db = server.openDatabase();
  await db.deleteFrom('attempts').where('key', 'like', 'pause %').execute();
  await db.destroy();
}

export interface Member {
  /** What the storage holds while the member is signed in. */
  stored: Stored;
  /** The same account, for calls beside the app. */
  device: TestDevice;
  user: Record<string, string>;
}

/** Signs a new account in; an administrator, and with a password, when it is asked for. */
export async function signInMember(
  server: TestServer,
  { phone = newPhone(), administrator = false, password = '' } = {},
): Promise<Member> {
  const device = new TestDevice(server);
  let { data } = await device.signIn(phone);
  if (password) await device.user('setPassword', { newPassword: password });
  if (administrator) await server.makeAdministrator(data.id);
  if (password || administrator) ({ data } = await device.user('getUserInfo'));
  const stored = {
    ...AGREED,
    userInfo: JSON.stringify({ ...data, userId: data.id }),
    user_token: device.token,
    userCacheTimestamp: Date.now(),
    forceLogoutVersion: data.forceLogoutVersion ?? 0,
    studyStateOwner: data._id,
  };
  return { stored, device, user: data };
}

/** A sound file with some seconds of silence. */
export function recording(seconds: number): Buffer {
  const samples = Buffer.alloc(seconds * 8000, 128);
  const header = Buffer.from(
    'UklGRgAAAABXQVZFZm10IBAAAAABAAEAQB8AAEAfAAABAAgAZGF0YQAAAAA=',
    'base64',
  );
  header.writeUInt32LE(36 + samples.length, 4);
  header.writeUInt32LE(samples.length, 40);
  return Buffer.concat([header, samples]);
}
