import { t, type TextKey } from '@/i18n';
import { callFunction, type CallResult } from '@/platform/cloud';
import { toast } from '@/runtime';
import { getUserInfo } from '@/session/user';
import type { useProof } from './useProof';

/** An account as the server shows it to administrators. */
export interface ManagedUser {
  _id: string;
  userId: string;
  nickname: string;
  avatar: string;
  /** 0 is unknown, 1 male, 2 female. */
  gender: number;
  birthday: string;
  bio: string;
  tel: string;
  email: string;
  remark: string;
  isAdmin: boolean;
  isBlacklisted: boolean;
  blacklistReason: string;
  registerTime?: number;
  lastLoginTime?: number;
  updateTime?: number;
}

const ACTIVE_WITHIN = 7 * 86_400_000;

export const isActiveUser = ({ lastLoginTime }: ManagedUser, now = Date.now()): boolean =>
  Boolean(lastLoginTime) && now - Number(lastLoginTime) <= ACTIVE_WITHIN;

/** Calls an action for administrators; the server checks by the session that the caller is one. */
export const callUserManagement = <T>(action: string, data: object): Promise<CallResult<T>> =>
  callFunction<T>('userService', { action, adminId: getUserInfo()?.id, ...data });

/**
 * Changes an account and shows the result; `done` and `failed` are text keys. If the change could
 * open the account to somebody else, the administrator has to prove his identity.
 */
export async function changeUser(
  action: string,
  data: object,
  { done, failed }: { done: TextKey; failed: TextKey },
  withProof: ReturnType<typeof useProof>['withProof'],
): Promise<boolean> {
  const answer = await withProof((proof) => callUserManagement(action, { ...data, ...proof }));
  if (answer.ok) void toast(t(done), { icon: 'success' });
  else void toast(answer.message ?? t(failed));
  return answer.ok;
}

export async function loadUser(userId: string): Promise<ManagedUser | undefined> {
  const answer = await callUserManagement<ManagedUser>('getUserById', { userId });
  if (answer.ok && answer.data) return answer.data;
  void toast(answer.message || t('loadFailed'));
  return undefined;
}
