import { bus } from '@/platform/bus';
import { storage } from '@/platform/storage';
import { t } from '@/i18n';
import { confirm, redirect, relaunch, staysFor, toast } from '@/runtime';
import {
  clearUserData,
  emitLoginStateChange,
  getToken,
  getUserInfo,
  isStillHere,
  normalizeUserData,
  setToken,
  setUserInfo,
  type UserRecord,
} from './user';
import { forgetOwner, OWNER, takeOverMade } from './made';
import { removeKeys, STUDY_STATE, TYPED_WORDS } from './storageKeys';
import { isAccountOf, saveAccount, savedAccounts, updateSavedAccount } from './savedAccounts';
import type { Ban as BanOnServer } from '../../server/functions/userService/signIn';

const BAN_NOTICE = ['blacklistReason', 'blacklistTime'] as const;

export type Ban = Partial<BanOnServer>;

/**
 * Removes the account's study state and typed words, but neither the session nor the lists it has
 * made.
 */
export function clearAllUserStates(groups = [STUDY_STATE, TYPED_WORDS]): boolean {
  storage.remove('userCacheTimestamp');
  removeKeys(...groups);
  bus.emit('userStateCleared');
  return true;
}

/** The full sign-out. */
export function handleUserSwitch(): void {
  clearAllUserStates();
  clearUserData();
  emitLoginStateChange(false);
}

/** Stores the record that the server has sent, and the counter that ends older sessions. */
function storeProfile(user: UserRecord): void {
  storage.set('forceLogoutVersion', user.forceLogoutVersion ?? 0);
  setUserInfo(user);
}

/** Stores the record for the user who asked, unless another one is here by now. */
export function keepProfile(asked: UserRecord | null, user: UserRecord): void {
  if (isStillHere(asked)) storeProfile(user);
}

/**
 * Keeps the token that comes with a new password, which ends the account's other sessions. An
 * account that has signed in or out meanwhile stays so.
 */
export function keepToken(asked: UserRecord | null, token?: string): void {
  if (!asked || !token) return;
  const here = isStillHere(asked) ? getUserInfo() : null;
  if (here) setToken(token);
  const saved = savedAccounts.value.find((account) => isAccountOf(asked, account));
  if (saved?.token) updateSavedAccount(here ?? saved.userInfo, token);
}

/** Begins the session of an account, in the place of any other. */
export function startSession(user: UserRecord, token: string): void {
  const before = getUserInfo();
  const tokenBefore = getToken();
  if (before && tokenBefore) updateSavedAccount(before, tokenBefore);

  const owner = user._id || normalizeUserData(user).id;
  const ownerBefore = storage.get(OWNER);
  // A guest's progress may be a friend's and would count for the account; the words he typed stay.
  if (!ownerBefore) clearAllUserStates([STUDY_STATE]);
  else if (ownerBefore !== owner) clearAllUserStates();
  if (owner) takeOverMade(owner);
  storage.set(OWNER, owner);

  for (const key of BAN_NOTICE) storage.remove(key);
  storeProfile(user);
  setToken(token);
  const stored = getUserInfo() ?? user;
  saveAccount(stored, token);
  emitLoginStateChange(true, stored, token);
}

export interface SessionEnd {
  /** The owner of the session; if another user is here by now, his session goes on. */
  user: UserRecord | null;
  /** `account` also clears what the account has learned, recorded and written on this device. */
  clear: 'session' | 'account';
  /** The ban that the sign-in screen will explain. */
  ban?: Ban;
  /** A string shows for a moment; an object is a dialog, which the user has to close. */
  message?: string | { title: string; content: string };
  /** Where to go from the page that is open now, and after how many milliseconds. */
  leave?: { to: string; after?: number; by?: (url: string) => Promise<boolean> };
}

/** Ends the session on this device, says why and leads on. */
export async function endSession(end: SessionEnd): Promise<void> {
  const { user, clear, ban, message, leave } = end;
  if (user) updateSavedAccount(user, '');
  if (getUserInfo() && !isStillHere(user)) return;

  for (const key of ['forceLogoutVersion', ...BAN_NOTICE]) storage.remove(key);
  if (clear === 'account') {
    forgetOwner();
    handleUserSwitch();
  } else {
    clearUserData();
  }
  if (ban) {
    storage.set('forceLogoutVersion', ban.forceLogoutVersion || 1);
    for (const key of BAN_NOTICE) storage.set(key, ban[key] ?? '');
  }

  if (typeof message === 'string') void toast(message);
  else if (message) await confirm({ ...message, confirmText: t('confirm') });
  if (!leave) return;
  const { to, after = 0, by = redirect } = leave;
  if ((await staysFor(after)) && !(await by(to))) await relaunch('/pages/index/index');
}
