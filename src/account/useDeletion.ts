import { ref } from 'vue';
import { t, type TextKey } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { hideLoading, showLoading, toast } from '@/runtime';
import { getUserInfo } from '@/session/user';

type Step = 'requestDeleteAccount' | 'cancelDeleteRequest' | 'confirmDeleteAccount';

/** `daysRemaining` is 0 as soon as the account may be deleted. */
const NONE = { hasApplied: false, daysRemaining: 0 };

/** The application to delete the account, as the server knows it. */
export function useDeletion() {
  const deleteRequestInfo = ref(NONE);

  async function checkDeleteRequestStatus(): Promise<void> {
    const userId = getUserInfo()?.id;
    if (!userId) return;
    const { ok, data } = await callFunction('userService', {
      action: 'getDeleteRequestStatus',
      userId,
    });
    if (ok) deleteRequestInfo.value = { ...NONE, ...data };
  }
  void checkDeleteRequestStatus();

  /** Whether the user has proved his identity; the server forgets it after a while. */
  const isVerified = ref(false);

  /** Calls an action behind a loading message, and shows why it failed. */
  async function attempt(action: Step, busy: TextKey, failed: TextKey): Promise<boolean> {
    void showLoading(t(busy));
    const answer = await callFunction('userService', { action, userId: getUserInfo()?.id ?? '' });
    await hideLoading();
    if (answer.reason === 'identityUnproven') isVerified.value = false;
    if (!answer.ok) void toast(answer.message || t(failed));
    return answer.ok;
  }

  async function submitDeleteRequest(): Promise<void> {
    if (!(await attempt('requestDeleteAccount', 'applying', 'deletionRequestFailed'))) return;
    void toast(t('deletionRequestSuccess'), { icon: 'success' });
    await checkDeleteRequestStatus();
  }

  async function doCancelDeleteRequest(): Promise<void> {
    if (!(await attempt('cancelDeleteRequest', 'cancelling', 'cancelDeletionFailed'))) return;
    void toast(t('cancelDeletionSuccess'), { icon: 'success' });
    deleteRequestInfo.value = NONE;
  }

  const doDeleteAccount = () => attempt('confirmDeleteAccount', 'deleting', 'deleteFailed');

  return {
    deleteRequestInfo,
    isVerified,
    submitDeleteRequest,
    doCancelDeleteRequest,
    doDeleteAccount,
  };
}
