/**
 * The one place that keeps the signed-in session on the device. Record and token are written and
 * removed through these operations only.
 */

import { computed } from 'vue';
import { bus } from '@/platform/bus';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { push, staysFor, switchTab, toast } from '@/runtime';
import { t } from '@/i18n';
import { askUser } from './askUser';
import { CONVERSION_TABLES, removeKeys, STUDY_STATE } from './storageKeys';

export interface UserRecord {
  _id?: string;
  id?: string;
  userId?: string;
  nickname?: string;
  avatar?: string;
  gender?: string;
  birthDate?: string;
  bio?: string;
  tel?: string;
  mobile?: string;
  email?: string;
  hasPassword?: boolean;
  isAdmin?: boolean;
  hasCompletedProfile?: boolean;
  languagePreference?: string;
  forceLogoutVersion?: number;
  registerTime?: string | number;
}

const DAY = 86_400_000;
const RENEWAL_WINDOW = 3_600_000;

const storedRecord = storage.watch<string>('userInfo');
const storedToken = storage.watch<string>('user_token');

/** Read once for each change, also for one that another tab has made. */
const record = computed<UserRecord | null>(() => {
  try {
    return JSON.parse(storedRecord.value || 'null');
  } catch {
    return null;
  }
});

export const getUserInfo = (): UserRecord | null => record.value;

export const getToken = (): string | null => storedToken.value || null;

const ownId = (user: UserRecord | null) => user?._id || user?.userId || user?.id;

/** The id under which the server keeps what belongs to the user's account. */
export const accountId = (): string | undefined => ownId(getUserInfo());

/** The signed-in user as state: what is drawn from it follows every sign-in and sign-out. */
export const signedInUser = computed(() => (storedToken.value ? record.value : null));

/** Fills `id` and `userId` from each other. */
export function normalizeUserData(user: UserRecord | null | undefined): UserRecord {
  const id = user?.id || user?.userId;
  return { ...user, ...(id && { id, userId: user?.userId || id }) };
}

/** Stores the record; gives the time of storing, or false without a record. */
export function setUserInfo(user: UserRecord | null | undefined): number | false {
  if (!user) return false;
  const next = normalizeUserData(user);
  const chosen = next.languagePreference;
  const onDevice = storage.get<string>('currentLanguage');
  // A chosen study language wins over the device's; without one the device's is taken over.
  if (chosen && chosen !== 'nushu') storage.set('currentLanguage', chosen);
  else if (onDevice) next.languagePreference = onDevice;
  storage.set('userInfo', JSON.stringify(next));
  const now = Date.now();
  storage.set('userCacheTimestamp', now);
  return now;
}

/** Whether the user for whom something was begun is the one who is here when it ends. */
export const isStillHere = (asked: UserRecord | null): boolean => ownId(asked) === accountId();

/** Takes over what has changed for the user who asked, unless another one is here by now. */
export function updateUserInfo(asked: UserRecord | null, changes: UserRecord): void {
  if (isStillHere(asked)) setUserInfo({ ...getUserInfo(), ...changes });
}

export const setToken = (value: string): void => void storage.set('user_token', value);

export const removeToken = (): void => storage.remove('user_token');

/** Ends the session on the device without telling anybody. */
export function clearUserData(): void {
  removeToken();
  storage.remove('userInfo');
  storage.remove('userCacheTimestamp');
}

/** Removes what belongs to the account, but not the session itself. */
export function clearAllUserStates(): boolean {
  storage.remove('userCacheTimestamp');
  removeKeys(STUDY_STATE, CONVERSION_TABLES);
  bus.emit('userStateCleared');
  return true;
}

/** The full sign-out. */
export function handleUserSwitch(): void {
  clearAllUserStates();
  clearUserData();
  emitLoginStateChange(false);
}

export function emitLoginStateChange(
  isLoggedIn: boolean,
  userInfo: UserRecord | null = null,
  newToken: string | null = null,
): void {
  if (isLoggedIn) {
    bus.emit('loginStateChanged', { isLoggedIn: true, userInfo, token: newToken });
    return;
  }
  bus.emit('logoutEvent');
  bus.emit('loginStateChanged', { isLoggedIn: false });
}

export const isLoggedIn = (): boolean => Boolean(getToken() && getUserInfo()?.id);

export const isAdmin = (): boolean => getUserInfo()?.isAdmin === true;

let askedLately = false;

/** Gate of the administrators' screens; a second question within a second is refused. */
export function checkAdminPermission(): boolean {
  if (askedLately) return false;
  askedLately = true;
  setTimeout(() => (askedLately = false), 1000);
  if (isAdmin()) return true;
  void toast(t('noAccessPermission'));
  void staysFor(1500).then((stays) => stays && switchTab('/pages/index/index'));
  return false;
}

export const SIGN_IN = '/pages/login/redirect';

/** True for a signed-in user; leads anybody else to the sign-in screen. */
export function checkLoginAndNavigate(showModal = true): boolean {
  if (isLoggedIn()) return true;
  const asked = showModal ? askToSignIn('loginRequiredPromptRedirect') : Promise.resolve(true);
  void asked.then((agreed) => agreed && push(SIGN_IN));
  return false;
}

/** Tells a guest why an account is needed; true when he wants to sign in. */
export const askToSignIn = (reason: string): Promise<boolean> =>
  askUser('notice', reason, { yes: 'goToLogin' });

export const getUserLanguagePreference = (): string | null =>
  getUserInfo()?.languagePreference || null;

/** Takes a study language over into the record; false when nobody is signed in. */
export function setUserLanguagePreference(code: string): boolean {
  const user = getUserInfo();
  if (!user) return false;
  setUserInfo({ ...user, languagePreference: code });
  storage.set('currentLanguage', code);
  return true;
}

export const getCacheTimestamp = (): number => storage.get<number>('userCacheTimestamp') || 0;

export const isCacheExpired = (): boolean => Date.now() - getCacheTimestamp() > DAY;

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
  const renewed = { token: answer.data.token, userInfo: answer.data.userInfo ?? user };
  setToken(renewed.token);
  setUserInfo(renewed.userInfo);
  emitLoginStateChange(true, renewed.userInfo, renewed.token);
  return renewed;
}
