import { promiseTimeout } from '@vueuse/core';
import { t } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { hideLoading, showLoading, staysFor } from '@/runtime';
import { askUser } from '@/utils/askUser';
import { getUserInfo } from '@/session/user';
import { endSession, type SessionEnd } from '@/session/session';

/** Asks whether to sign out, and does it. */
export async function signOut(title: string, leave: SessionEnd['leave']): Promise<void> {
  if (!(await askUser(title, 'confirmLogout'))) return;
  const user = getUserInfo();
  void showLoading(t('loggingOut'));
  // Without a network, or with a slow one, the device still forgets the session.
  const told = callFunction('userService', { action: 'logout', userId: user?.id });
  const stays = await staysFor(Promise.race([told, promiseTimeout(5000)]));
  await hideLoading();
  await endSession({
    user,
    clear: 'account',
    message: t('loggedOut'),
    leave: stays ? leave : undefined,
  });
}
