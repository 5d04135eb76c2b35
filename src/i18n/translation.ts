import { APP_LANGUAGES } from './';

export const readsChinese = (language: string): boolean =>
  language === 'zh-CN' || language === 'zh-TW';

/** A language's name in itself; the picker's names have a Chinese one behind it. */
export const ownName = (language: string): string =>
  language === 'km'
    ? 'ភាសាខ្មែរ'
    : (APP_LANGUAGES.find(({ code }) => code === language)?.name.replace(/（.*/, '') ?? '');
