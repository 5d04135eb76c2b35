import { promiseTimeout } from '@vueuse/core';
import { t, type TextKey } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { hideLoading, showLoading, staysFor } from '@/runtime';
import { askUser } from '@/utils/askUser';
import { endSession, type SessionEnd } from '@/session/session';
import { signOuts } from '@/session/signOuts';
import { getToken, getUserInfo } from '@/session/user';

/** Asks whether to sign out, and does it. */
export async function signOut(title: TextKey, leave: SessionEnd['leave']): Promise<void> {
  if (!(await askUser(title, 'confirmLogout'))) return;
  const user = getUserInfo();
  const token = getToken();
  void showLoading(t('loggingOut'));
  // Without a network, or with a slow one, the device still forgets the session.
  const told = callFunction('userService', { action: 'logout', userId: user?.id });
  const answer = Promise.race([told, promiseTimeout(5000)]);
  const stays = await staysFor(answer);
  if (token && !(await answer)?.ok) await signOuts.put({ token });
  await hideLoading();
  await endSession({
    user,
    clear: 'account',
    message: t('loggedOut'),
    leave: stays ? leave : undefined,
  });
}
