import { APP_LANGUAGES } from './';

export const readsChinese = (language: string): boolean =>
  language === 'zh-CN' || language === 'zh-TW';

/**
 * The text key or name over a meaning: it is in the reader's own language, or in English where that
 * has none.
 */
export function meaningLabel(language: string): string {
  if (language === 'en') return 'english';
  if (language === 'km') return 'ភាសាខ្មែរ';
  // The picker's names have a Chinese one behind them.
  return APP_LANGUAGES.find(({ code }) => code === language)?.name.replace(/（.*/, '') ?? '';
}
