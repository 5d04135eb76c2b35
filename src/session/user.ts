/**
 * The one place that keeps the signed-in user on the device. Record and token are written and removed
 * through these operations only.
 */

import { computed } from 'vue';
import { bus } from '@/platform/bus';
import { storage } from '@/platform/storage';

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

export const DAY = 86_400_000;

const storedRecord = storage.watch<string>('userInfo');
const storedToken = storage.watch<string>('user_token');

/** The stored record, parsed once for each change, also for one that another tab has made. */
const record = computed<UserRecord | null>(() => {
  try {
    return JSON.parse(storedRecord.value || 'null');
  } catch {
    return null;
  }
});

export const getUserInfo = (): UserRecord | null => record.value;

export const getToken = (): string | null => storedToken.value || null;

export const ownId = (user: UserRecord | null) => user?._id || user?.userId || user?.id;

/** The id under which the server keeps the data of the current account. */
export const accountId = (): string | undefined => ownId(getUserInfo());

/** The signed-in user as state that follows every sign-in and sign-out. */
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
  if (chosen) storage.set('currentLanguage', chosen);
  else if (onDevice) next.languagePreference = onDevice;
  storage.set('userInfo', JSON.stringify(next));
  const now = Date.now();
  storage.set('userCacheTimestamp', now);
  return now;
}

/** Whether the user who asked for something is still here when the answer comes. */
export const isStillHere = (asked: UserRecord | null): boolean => ownId(asked) === accountId();

/** Changes the record of the user who asked, unless another one is here by now. */
export function updateUserInfo(asked: UserRecord | null, changes: UserRecord): void {
  if (isStillHere(asked)) setUserInfo({ ...getUserInfo(), ...changes });
}

export const setToken = (value: string): void => void storage.set('user_token', value);

export const removeToken = (): void => storage.remove('user_token');

/** Ends the session on the device without an event. */
export function clearUserData(): void {
  removeToken();
  storage.remove('userInfo');
  storage.remove('userCacheTimestamp');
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

export const getUserLanguagePreference = (): string | null =>
  getUserInfo()?.languagePreference || null;

/** Takes a study language over into the record; false when nobody is signed in. */
export function setUserLanguagePreference(code: string): boolean {
  const user = getUserInfo();
  if (!user) return false;
  setUserInfo({ ...user, languagePreference: code });
  return true;
}

export const getCacheTimestamp = (): number => storage.get<number>('userCacheTimestamp') || 0;

export function isCacheExpired(): boolean {
  const age = Date.now() - getCacheTimestamp();
  return age < 0 || age > DAY;
}
