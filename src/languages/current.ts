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
