import { bus } from '@/platform/bus';
import { callFunction } from '@/platform/cloud';
import type { InputOf } from '@/platform/functions';
import { storage } from '@/platform/storage';
import {
  getUserInfo,
  getUserLanguagePreference,
  isLoggedIn,
  isStillHere,
  setUserLanguagePreference,
} from '@/session/user';
import { ownChoice } from './ownChoice';

const choice = ownChoice<{ language: string }>({
  name: 'studyLanguage',
  tell: ({ language }) =>
    callFunction('userService', {
      action: 'saveLanguagePreference',
      userId: getUserInfo()?.id,
      language,
    }),
});

/** Sets the study language: here at once, in the account as soon as the server can be reached. */
export async function chooseStudyLanguage(language: string): Promise<void> {
  const user = getUserInfo();
  if (isLoggedIn()) await choice.keep({ language });
  if (!isStillHere(user)) return;
  if (!setUserLanguagePreference(language)) storage.set('currentLanguage', language);
  bus.emit('languageChanged', language);
}

/** Keeps an unsent choice at the sign-in, whose record has an older study language. */
function stayWithChoice(): void {
  const language = choice.waiting.value?.language;
  if (language && language !== getUserLanguagePreference()) setUserLanguagePreference(language);
}
void choice.ready().then(stayWithChoice);
bus.on('loginStateChanged', ({ isLoggedIn }) => isLoggedIn && stayWithChoice());

type AccountAction = 'getProfile' | 'getUserInfo' | 'getLanguagePreference' | 'updateProfile';

/**
 * Calls an action that answers with the account's record. If the study language was chosen here
 * meanwhile, or wasn't sent yet, it replaces the older one in the answer.
 */
export async function askAccount(
  action: AccountAction,
  data: InputOf<'userService', AccountAction> = {},
) {
  await choice.ready();
  const before = getUserLanguagePreference();
  const wasWaiting = choice.waiting.value !== undefined;
  const answer = await callFunction('userService', { action, userId: getUserInfo()?.id, ...data });
  const own = getUserLanguagePreference();
  if (!answer.data || (own === before && !wasWaiting)) return answer;
  return { ...answer, data: { ...answer.data, languagePreference: own ?? undefined } };
}

/** Takes over the study language of the account, unless another one is chosen meanwhile. */
export async function followPreference(): Promise<void> {
  const user = getUserInfo();
  if (!user) return;
  const chosen = () => storage.get('currentLanguage');
  const before = chosen();
  const { code, data } = await askAccount('getLanguagePreference');
  const preference = code === 0 && data?.languagePreference;
  const isCurrent = isStillHere(user) && chosen() === before;
  if (preference && isCurrent) storage.set('currentLanguage', preference);
}
