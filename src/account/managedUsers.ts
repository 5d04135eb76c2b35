import { t, type TextKey } from '@/i18n';
import { callFunction, type CallResult, type CallsOf } from '@/platform/cloud';
import type { DataFrom } from '@/platform/functions';
import { toast } from '@/runtime';
import { getUserInfo } from '@/session/user';
import type { Proof, WithProof } from './useProof';

/** An account as the server shows it to administrators. */
export type ManagedUser = DataFrom<'userService', 'getUserById'>;

const ACTIVE_WITHIN = 7 * 86_400_000;

export const isActiveUser = ({ lastLoginTime }: ManagedUser, now = Date.now()): boolean =>
  Boolean(lastLoginTime) && now - Number(lastLoginTime) <= ACTIVE_WITHIN;

/** Calls an action for administrators; the server checks by the session that the caller is one. */
export const callUserManagement: CallsOf<'userService'> = (action, data) =>
  callFunction('userService', { adminId: getUserInfo()?.id, ...data, action });

/**
 * Changes an account and shows the result; `done` and `failed` are text keys. If the change could
 * open the account to somebody else, the administrator has to prove his identity.
 */
export async function changeUser(
  ask: (proof: Proof) => Promise<CallResult>,
  { done, failed }: { done: TextKey; failed: TextKey },
  withProof: WithProof,
): Promise<boolean> {
  const answer = await withProof(ask);
  if (answer.ok) void toast(t(done), { icon: 'success' });
  else void toast(answer.message ?? t(failed));
  return answer.ok;
}

export async function loadUser(userId: string): Promise<ManagedUser | undefined> {
  const answer = await callUserManagement('getUserById', { userId });
  if (answer.ok && answer.data) return answer.data;
  void toast(answer.message || t('loadFailed'));
  return undefined;
}
