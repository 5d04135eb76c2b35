import { t } from '@/i18n';
import { back, confirm, staysFor, switchTab, toast } from '@/runtime';
import { getUserInfo, isAdmin, type UserRecord } from './user';

/** Older records say by `hasCompletedProfile` alone whose they are. */
const mayManageUsers = (user: UserRecord): boolean =>
  Boolean('isAdmin' in user ? user.isAdmin : user.hasCompletedProfile);

/**
 * Asked before everything that a screen of the team does: the record may have changed since. The
 * server decides for itself; this keeps others from standing before an empty screen.
 */
export function checkAdminPermission(): boolean {
  if (isAdmin()) return true;
  void toast(t('noAccessPermission'));
  void staysFor(1500).then((stays) => stays && switchTab('/pages/index/index'));
  return false;
}

/** The same for the screens of the accounts, which say more, and lead back where `leaves`. */
export function checkUserManager({ leaves = true } = {}): boolean {
  const user = getUserInfo();
  if (user && mayManageUsers(user)) return true;
  void confirm({
    title: t('insufficientPermission'),
    content: t('administratorsOnly'),
    confirmText: t('confirm'),
  }).then(() => leaves && back());
  return false;
}
