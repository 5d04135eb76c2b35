import { promiseTimeout } from '@vueuse/core';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { APP_LANGUAGES, getCurrentLanguage, setLanguage, t, textIn, type TextKey } from '@/i18n';
import { actionSheet, hideLoading, relaunch, showLoading, staysFor, toast } from '@/runtime';
import { accountId, getUserInfo, isLoggedIn } from '@/session/user';
import { ownChoice } from './ownChoice';

const choice = ownChoice<{ appLanguage: string }>({
  name: 'interfaceLanguage',
  tell: ({ appLanguage }) =>
    callFunction('userService', {
      action: 'updateAppLanguage',
      userId: getUserInfo()?.id,
      appLanguage,
    }),
  async leftBefore() {
    const key = 'appLanguageUnsent';
    const chosen = { user: accountId(), appLanguage: getCurrentLanguage() };
    return storage.get(key) ? [{ contents: [chosen], forget: () => storage.remove(key) }] : [];
  },
});

export const currentLanguageName = (): string | undefined =>
  (APP_LANGUAGES.find(({ code }) => code === getCurrentLanguage()) ?? APP_LANGUAGES[0])?.name;

/** Offers the interface languages; gives the code of the chosen one, or undefined. */
export async function pickLanguage(): Promise<string | undefined> {
  const current = APP_LANGUAGES.findIndex(({ code }) => code === getCurrentLanguage());
  const names = APP_LANGUAGES.map(({ name }) => name);
  const chosen = await actionSheet(t('selectLanguage'), names, t('cancel'), current);
  return APP_LANGUAGES[chosen]?.code;
}

/**
 * Changes the language once its texts are here, stores it on the device and in the account, closes all
 * screens and opens `url`. Whoever leaves meanwhile keeps his language.
 */
export async function changeLanguage(
  code: string,
  url: string,
  busyText: TextKey = 'changingLanguage',
): Promise<void> {
  void showLoading(t(busyText));
  const arriving = textIn(code, 'languageSwitched');
  if (!(await staysFor(arriving))) return;
  await hideLoading();
  if (!(await arriving)) return toast(t('languageSwitchFailed'));
  await setLanguage(code);
  storage.set('appLanguage', code);
  void choice.keep({ appLanguage: code });
  void toast(t('languageSwitched'), { icon: 'success' });
  await relaunch(url);
}

/** Lets the user choose another language. */
export async function switchLanguage(busyText?: TextKey): Promise<void> {
  const code = await pickLanguage();
  if (!code || code === getCurrentLanguage()) return;
  await changeLanguage(code, '/pages/login/loginLoading', busyText);
}

/** Takes over the language chosen on another device; a choice still unsent here is sent instead. */
export async function syncLanguage(): Promise<void> {
  if (!isLoggedIn()) return;
  await choice.ready();
  if (choice.waiting.value) return choice.sendWaiting();
  const shown = getCurrentLanguage();
  const asked = callFunction('userService', {
    action: 'getAppLanguage',
    userId: getUserInfo()?.id,
  });
  const answer = await Promise.race([asked, promiseTimeout(3000)]);
  const chosen = answer?.code === 0 && answer.data?.appLanguage;
  // The user may have chosen another language here meanwhile.
  if (chosen && shown === getCurrentLanguage()) await setLanguage(chosen);
}
