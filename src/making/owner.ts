import { t } from '@/i18n';
import { push, staysFor, toast } from '@/runtime';
import { SIGN_IN } from '@/session/toSignIn';
import { accountId, getUserInfo } from '@/session/user';

const READING_TIME = 1500;

/** The id under which the user's own symbols are kept; a guest is led to the sign-in screen. */
export function requireOwner(): string | undefined {
  const owner = accountId();
  if (owner) return owner;
  if (getUserInfo()) {
    void toast(t('failedToGetUserInfo'));
    return undefined;
  }
  void toast(t('pleaseLoginFirst'));
  void staysFor(READING_TIME).then((stays) => stays && push(SIGN_IN));
  return undefined;
}
