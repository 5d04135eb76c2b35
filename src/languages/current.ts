import { computed, watch } from 'vue';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { getUserInfo, getUserLanguagePreference, isLoggedIn } from '@/session/user';
import { LANGUAGE_CONFIG } from '.';

const chosen = storage.watch<string>('currentLanguage');

/** The study language; it follows every change, whichever screen makes it. */
export const studyLanguage = computed(() => {
  const code = chosen.value;
  if (code && !LANGUAGE_CONFIG.APP_LANGUAGES.includes(code)) return code;
  return getUserLanguagePreference() ?? 'nushu';
});

watch(studyLanguage, (lastLanguage) => {
  if (!isLoggedIn()) return;
  const userId = getUserInfo()?.id;
  void callFunction('userService', { action: 'updateLastLanguage', userId, lastLanguage });
});

/**
 * Takes over the study language that the account has, unless another one is chosen meanwhile. The
 * account of someone who never chose says "nushu".
 */
export async function followPreference(): Promise<void> {
  const userId = getUserInfo()?.id;
  if (!userId) return;
  const before = chosen.value;
  const { code, data } = await callFunction<{ languagePreference?: string }>('userService', {
    action: 'getLanguagePreference',
    userId,
  });
  const preference = code === 0 && data?.languagePreference;
  const isCurrent = getUserInfo()?.id === userId && chosen.value === before;
  if (preference && preference !== 'nushu' && isCurrent) storage.set('currentLanguage', preference);
}
