import { computed } from 'vue';
import { storage } from '@/platform/storage';
import type { UserRecord } from './user';

/** An account that this device can switch to. */
export interface SavedAccount {
  id: string;
  userId: string;
  nickname: string;
  phone: string;
  email: string;
  lastLoginTime: number;
  /** Empty after a sign-out: the account then has to sign in again. */
  token: string;
  userInfo: UserRecord;
}

const KEY = 'savedAccounts';
const MOST = 2;

const stored = storage.watch<string>(KEY);

/** Newest first. */
export const savedAccounts = computed<readonly SavedAccount[]>(() => {
  try {
    const list: unknown = JSON.parse(stored.value || '[]');
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
});

const store = (accounts: readonly SavedAccount[]) => storage.set(KEY, JSON.stringify(accounts));

/** The public id can change, the record's own never does. */
export const isAccountOf = (user: UserRecord | null, account: SavedAccount): boolean =>
  Boolean(user) &&
  (user?._id
    ? user._id === account.userInfo?._id
    : [account.id, account.userId].includes(user?.id || user?.userId || ''));

const toAccount = (user: UserRecord, token: string): SavedAccount => {
  const id = user.id || user.userId || '';
  return {
    id,
    userId: id,
    nickname: user.nickname || '',
    phone: user.tel || user.mobile || '',
    email: user.email || '',
    lastLoginTime: Date.now(),
    token,
    userInfo: user,
  };
};

/** Puts the account that has just signed in to the front; the oldest one makes room. */
export function saveAccount(user: UserRecord, token: string): void {
  const others = savedAccounts.value.filter((account) => !isAccountOf(user, account));
  store([toAccount(user, token), ...others].slice(0, MOST));
}

const isSaved = (user: UserRecord): boolean =>
  savedAccounts.value.some((account) => isAccountOf(user, account));

/** Brings an account up to date where it stands; one that the user has deleted stays deleted. */
export function updateSavedAccount(user: UserRecord, token: string): void {
  store(
    savedAccounts.value.map((account) =>
      isAccountOf(user, account) ? toAccount(user, token) : account,
    ),
  );
}

/** Brings an account up to date where it stands; one that is missing comes to the front. */
export const keepSavedAccount = (user: UserRecord, token: string): void =>
  isSaved(user) ? updateSavedAccount(user, token) : saveAccount(user, token);

export function deleteSavedAccount(deleted: SavedAccount): void {
  store(savedAccounts.value.filter(({ id }) => id !== deleted.id));
}

export const isListFull = (): boolean => savedAccounts.value.length >= MOST;
