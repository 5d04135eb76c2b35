import { t } from '@/i18n';
import { push, staysFor, toast } from '@/runtime';
import { getUserInfo, SIGN_IN } from '@/utils/auth';

/** The id under which the user's own symbols are kept. */
export function ownerId(): string | undefined {
  const user = getUserInfo();
  return user?._id || user?.userId || user?.id;
}

const READING_TIME = 1500;

/** The same; without an account the user is told so and led to the sign-in screen. */
export function requireOwner(): string | undefined {
  const owner = ownerId();
  if (owner) return owner;
  if (getUserInfo()) {
    void toast(t('failedToGetUserInfo'));
    return undefined;
  }
  void toast(t('pleaseLoginFirst'));
  void staysFor(READING_TIME).then((stays) => stays && push(SIGN_IN));
  return undefined;
}
