import type { TextKey } from '@/i18n';
import { push } from '@/runtime';
import { askUser } from '@/utils/askUser';
import { isLoggedIn, type UserRecord } from './user';

export const SIGN_IN = '/pages/login/redirect';

/** The sign-in screen for a certain account, or for one more. */
export const ANOTHER_SIGN_IN = `${SIGN_IN}?switchAccount=1`;

/** The sign-in screen, with what is known of the account filled in. */
export function signInAs({ id, userId, tel, mobile, email, nickname }: UserRecord): string {
  const account = JSON.stringify({ id, userId, phone: tel || mobile, email, nickname });
  return `${ANOTHER_SIGN_IN}&account=${encodeURIComponent(account)}`;
}

/** True for a signed-in user; leads anybody else to the sign-in screen. */
export function checkLoginAndNavigate(showModal = true): boolean {
  if (isLoggedIn()) return true;
  const asked = showModal ? askToSignIn('loginRequiredPromptRedirect') : Promise.resolve(true);
  void asked.then((agreed) => agreed && push(SIGN_IN));
  return false;
}

/** Tells a guest why an account is needed; true when he wants to sign in. */
export const askToSignIn = (reason: TextKey): Promise<boolean> =>
  askUser('notice', reason, { yes: 'goToLogin' });
