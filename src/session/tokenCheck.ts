import { useIntervalFn } from '@vueuse/core';
import { watch, type Ref } from 'vue';
import { callFunction } from '@/platform/cloud';
import { onNetworkChange } from '@/platform/network';

import {
  DAY,
  emitLoginStateChange,
  getCacheTimestamp,
  getToken,
  getUserInfo,
  setToken,
  setUserInfo,
  type UserRecord,
} from './user';

const INTERVAL = 3_600_000;
const RENEWAL_WINDOW = 3_600_000;

/** The token is renewed in the last hour of the day after the record was stored. */
export function shouldSilentRefresh(): boolean {
  const remaining = DAY - (Date.now() - getCacheTimestamp());
  return remaining > 0 && remaining < RENEWAL_WINDOW;
}

interface Renewal {
  token: string;
  userInfo: UserRecord;
}

let renewal: Promise<Renewal> | null = null;

/** Renews the token; calls that overlap share one request. */
export function silentRefreshToken(): Promise<Renewal> {
  renewal ??= renewToken().finally(() => (renewal = null));
  return renewal;
}

async function renewToken(): Promise<Renewal> {
  const user = getUserInfo();
  if (!user) throw new Error('No user info found');
  const before = getToken();
  const answer = await callFunction('refreshToken', { userId: user.id || user.userId });
  if (answer.code !== 0 || !answer.data?.token)
    throw new Error(answer.message || 'Token refresh failed');
  // A sign-out or another account's sign-in has overtaken the answer.
  if (getToken() !== before) throw new Error('Session has changed');
  const { token, userInfo = user } = answer.data;
  // A study language that was chosen here may still be on its way to the server: keep it.
  const languagePreference = getUserInfo()?.languagePreference;
  const renewed = { token, userInfo: { ...userInfo, languagePreference } };
  setToken(renewed.token);
  setUserInfo(renewed.userInfo);
  emitLoginStateChange(true, renewed.userInfo, renewed.token);
  return renewed;
}

/** Renews the token when it is due. A failure changes nothing: the next check tries again. */
export async function checkAndRefreshToken(): Promise<void> {
  if (getUserInfo() && shouldSilentRefresh()) await silentRefreshToken().catch(() => undefined);
}

/** Checks now, every hour while the app is visible, and when the network comes back. */
export function startTokenCheck(visible: Readonly<Ref<boolean>>): void {
  const check = () => void checkAndRefreshToken();
  const { pause, resume } = useIntervalFn(check, INTERVAL, {
    immediate: false,
    immediateCallback: true,
  });
  watch(visible, (shown) => (shown ? resume() : pause()), { immediate: true });
  onNetworkChange((online) => online && check());
}
