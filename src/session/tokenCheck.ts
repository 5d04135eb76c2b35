import { useIntervalFn } from '@vueuse/core';
import { watch, type Ref } from 'vue';
import { callFunction } from '@/platform/cloud';
import { onNetworkChange } from '@/platform/network';
import { storage } from '@/platform/storage';

import {
  accountId,
  DAY,
  emitLoginStateChange,
  getCacheTimestamp,
  getToken,
  getUserInfo,
  setToken,
  setUserInfo,
  type UserRecord,
} from './user';

const INTERVAL = 300_000;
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
  const answer = await callFunction<{ token: string; userInfo?: UserRecord }>('refreshToken', {
    userId: user.id || user.userId,
  });
  if (answer.code !== 0 || !answer.data) throw new Error(answer.message || 'Token refresh failed');
  // A sign-out or another account's sign-in has overtaken the answer.
  if (getToken() !== before) throw new Error('Session has changed');
  const { token, userInfo = user } = answer.data;
  // A study language that was chosen here may still be on its way.
  const languagePreference = getUserInfo()?.languagePreference;
  const renewed = { token, userInfo: { ...userInfo, languagePreference } };
  setToken(renewed.token);
  setUserInfo(renewed.userInfo);
  emitLoginStateChange(true, renewed.userInfo, renewed.token);
  return renewed;
}

/** Renewals in a row that have brought no new token. */
interface Lost {
  account?: string;
  times: number;
  last: number;
}

const LOST = 'lostRenewals';

/**
 * The server may have heard of a renewal whose answer got lost, and ends the old token a day later. So
 * the next one comes soon, but with growing pauses: it renews only ten times a day.
 */
function isDueAgain({ times, last }: Lost): boolean {
  const passed = Date.now() - last;
  return passed < 0 || passed >= INTERVAL * 2 ** (times - 1);
}

/** Renews the token when it is due; it stays so until that succeeds. */
export async function checkAndRefreshToken(): Promise<void> {
  const account = accountId();
  const stored = storage.get<Lost>(LOST);
  const lost = stored?.account === account ? stored : undefined;
  if (!getUserInfo() || !(lost ? isDueAgain(lost) : shouldSilentRefresh())) return;
  const times = (lost?.times ?? 0) + 1;
  storage.set(LOST, { account, times, last: Date.now() } satisfies Lost);
  const isRenewed = await silentRefreshToken().then(
    () => true,
    () => false,
  );
  if (isRenewed) storage.remove(LOST);
}

/** Checks now, every few minutes while the app is visible, and when the network comes back. */
export function startTokenCheck(visible: Readonly<Ref<boolean>>): void {
  const check = () => void checkAndRefreshToken();
  const { pause, resume } = useIntervalFn(check, INTERVAL, {
    immediate: false,
    immediateCallback: true,
  });
  watch(visible, (shown) => (shown ? resume() : pause()), { immediate: true });
  onNetworkChange((online) => online && check());
}
