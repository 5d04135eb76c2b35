import { t } from '@/i18n';
import { back, confirm, staysFor, switchTab, toast } from '@/runtime';
import { getUserInfo, isAdmin, type UserRecord } from './user';

/** Older records have no `isAdmin`: there `hasCompletedProfile` marks an administrator. */
const mayManageUsers = (user: UserRecord): boolean =>
  Boolean('isAdmin' in user ? user.isAdmin : user.hasCompletedProfile);

/**
 * Runs before each action of a team screen, since the record may have changed. It only spares
 * others an empty screen: the server checks for itself.
 */
export function checkAdminPermission(): boolean {
  if (isAdmin()) return true;
  void toast(t('noAccessPermission'));
  void staysFor(1500).then((stays) => stays && switchTab('/pages/index/index'));
  return false;
}

/**
 * The same for the screens that manage accounts: explains in a dialog, then goes back if `leaves`.
 */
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
