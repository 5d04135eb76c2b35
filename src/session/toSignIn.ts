import { push } from '@/runtime';
import { askUser } from '@/utils/askUser';
import { isLoggedIn } from './user';

export const SIGN_IN = '/pages/login/redirect';

/** True for a signed-in user; leads anybody else to the sign-in screen. */
export function checkLoginAndNavigate(showModal = true): boolean {
  if (isLoggedIn()) return true;
  const asked = showModal ? askToSignIn('loginRequiredPromptRedirect') : Promise.resolve(true);
  void asked.then((agreed) => agreed && push(SIGN_IN));
  return false;
}

/** Tells a guest why an account is needed; true when he wants to sign in. */
export const askToSignIn = (reason: string): Promise<boolean> =>
  askUser('notice', reason, { yes: 'goToLogin' });
