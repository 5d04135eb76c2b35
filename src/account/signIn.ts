/*
 * Signs a user in by password or by a code sent to his phone or email, and builds the dialog for a
 * refused account. Both ways end in `read`, which turns the server's answer into one of three
 * states, so callers don't handle codes themselves. A refusal carries the data that refusalDialog
 * needs to choose its text.
 */
import type { CallResult } from '@/platform/cloud';
import type { ResultOf } from '@/platform/functions';
import { $t, t, type TextKey } from '@/i18n';
import type { Question } from '@/runtime';
import type { UserRecord } from '@/session/user';
import { generateRandomUserId, getDeviceId, secureCloudCall } from '@/utils/device';
import { checkTypedCode, type Channel } from '@/utils/useCodeSender';
import type { Blocked } from '../../server/functions/userService/signIn';

/** Why the backend refuses an account although password or code were right. */
export type Refusal = Partial<Blocked>;

export type SignInResult =
  | { state: 'done'; user: UserRecord; token: string; isNew: boolean }
  | { state: 'refused'; refusal: Refusal; message?: string }
  | { state: 'failed'; message: string };

type SignInAnswer = CallResult<ResultOf<'userService', 'verifyPassword' | 'register'>>;

/**
 * The code of a `register` answer that counts as a new account; a successful answer with another
 * code counts as an existing one.
 */
const NEW_ACCOUNT = 0;

const failed = (answer: CallResult, fallback: TextKey): SignInResult => ({
  state: 'failed',
  message: answer.failed ? t('networkErrorRetry') : answer.message || t(fallback),
});

function read(answer: SignInAnswer, fallback: TextKey, isNew: boolean): SignInResult {
  const { code, data = {}, token, message } = answer;
  // This comes before the general failure, which would lose the reason. A 403 without data gives
  // an empty refusal, and refusalDialog then shows the account as banned.
  if (code === 403) return { state: 'refused', refusal: data, message };
  // An answer without a token is a failure even if it is ok, because `done` promises one.
  if (!answer.ok || !token) return failed(answer, fallback);
  return { state: 'done', user: data, token, isNew };
}

export async function signInWithPassword(userId: string, password: string): Promise<SignInResult> {
  const answer = await secureCloudCall('userService', {
    action: 'verifyPassword',
    userId,
    password,
    deviceId: getDeviceId(),
  });
  return read(answer, 'loginFailed', false);
}

/** Signs in to the account of an address, or makes one for it. */
export async function signInWithCode(
  channel: Channel,
  address: string,
  code: string,
): Promise<SignInResult> {
  // The code is checked first; if that fails, `register` is never called and no account can be
  // made.
  const checked = await checkTypedCode(channel, address, code);
  if (!checked.ok) return failed(checked, 'verificationCodeInputError');

  // The check may already know the address's account. If it names none, a random id is sent for
  // the new one.
  const answer = await secureCloudCall('userService', {
    action: 'register',
    userId: checked.data?.userId || generateRandomUserId(),
    ...(channel === 'phone' ? { tel: address } : { email: address, loginType: 'email' }),
    deviceId: getDeviceId(),
  });
  return read(answer, 'userRegisterLoginFailed', answer.code === NEW_ACCOUNT);
}

export const isDeletionPending = (refusal: Refusal): boolean =>
  Boolean(refusal.deleteRequestActive || refusal.deleteRequestExpired);

/**
 * The dialog that explains a refusal. If the account is about to be deleted, the user can cancel
 * that; `again` is true if he did, and was refused once more.
 */
export function refusalDialog(refusal: Refusal, message?: string, again = false): Question {
  if (!isDeletionPending(refusal)) {
    return {
      title: t('accountAbnormal'),
      content: message || t('accountBanned'),
      confirmText: t('confirm'),
    };
  }
  const buttons = { confirmText: t('continueLogin'), cancelText: t('cancelLogin') };
  // This goes before the kinds of deletion, so a second refusal gets the same question whether the
  // request is active or expired.
  if (again) {
    const content = message || t('confirmCancelDeletionAgain');
    return { title: t('accountDeletionWarning'), content, ...buttons };
  }
  if (refusal.deleteRequestActive) {
    // A missing number of days is shown as 0.
    const days = refusal.daysRemaining || 0;
    return {
      title: t('accountDeletionWarning'),
      content: message || $t('deletionComing', { days }),
      ...buttons,
    };
  }
  return {
    title: t('deletionRequestExpired'),
    content: message || t('deletionExpiredRequestAgain'),
    ...buttons,
  };
}
