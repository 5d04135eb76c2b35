import { APP_LANGUAGES, t } from './';

export const readsChinese = (language: string): boolean =>
  language === 'zh-CN' || language === 'zh-TW';

/** The heading over a word's meaning in a language. */
export function meaningLabel(language: string): string {
  if (language === 'en') return t('english');
  if (language === 'km') return 'ភាសាខ្មែរ';
  // The names in the picker end in a Chinese one in brackets: leave that out.
  return APP_LANGUAGES.find(({ code }) => code === language)?.name.replace(/（.*/, '') ?? '';
}
