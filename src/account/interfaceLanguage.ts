import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { APP_LANGUAGES, getCurrentLanguage, setLanguage, t } from '@/i18n';
import { actionSheet } from '@/runtime';
import { isLoggedIn, getUserInfo } from '@/utils/auth';

/** Offers the interface languages; gives the code of the chosen one, or undefined. */
export async function pickLanguage(): Promise<string | undefined> {
  const current = APP_LANGUAGES.findIndex(({ code }) => code === getCurrentLanguage());
  const names = APP_LANGUAGES.map(({ name }) => name);
  return APP_LANGUAGES[await actionSheet(names, t('cancel'), current)]?.code;
}

/** Shows the app in a language, on this device and on the account's next one. */
export async function changeLanguage(code: string): Promise<void> {
  await setLanguage(code);
  storage.set('appLanguage', code);
  if (isLoggedIn()) {
    void callFunction('userService', {
      action: 'updateAppLanguage',
      userId: getUserInfo()?.id,
      appLanguage: code,
    });
  }
}
