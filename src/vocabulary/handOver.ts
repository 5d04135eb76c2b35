import { t } from '@/i18n';
import {
  GENERAL_DETAIL,
  getLanguage,
  getWordDetailRoute,
  toWord,
  type WordRecord,
} from '@/languages';
import { isOnline } from '@/platform/network';
import { storage } from '@/platform/storage';
import { pageAddress, push, toast } from '@/runtime';
import type { Row } from '@/text/record';

let lastTime = 0;

type HandedOver = Row & { word: string; language?: string };

async function give(prefix: string, record: HandedOver, route: string): Promise<boolean> {
  lastTime = Math.max(Date.now(), lastTime + 1);
  const key = `${prefix}_${lastTime}`;
  const { word } = record;
  /**
   * On another device the record is missing: there the address names the word, and its language if
   * need be.
   */
  const open = (path: string) => {
    const language = path === GENERAL_DETAIL ? record.language : undefined;
    return push(pageAddress(path, { storageKey: key, word, language }));
  };
  storage.set(key, record);
  // The general screen shows the words of a language that has no screen of its own.
  if ((await open(route)) || (await open(GENERAL_DETAIL))) return true;
  storage.remove(key);
  void toast(t(isOnline() ? 'pageNavigationFailed' : 'networkRequestError'));
  return false;
}

let opening: Promise<boolean> | null = null;

/**
 * Gives a record to the screen at `route`, which reads it once from storage and removes it there.
 * False, with a message, when the screen didn't open. A second tap meanwhile opens nothing more.
 */
export const handOver = (prefix: string, record: HandedOver, route: string): Promise<boolean> =>
  (opening ??= give(prefix, record, route).finally(() => (opening = null)));

export type WordDetailRecord = WordRecord & { language: string };

/** Opens a word on the word screen of its language. */
export const wordDetailRouter = {
  buildData: (item: Row, code: string): WordDetailRecord => ({
    ...toWord(getLanguage(code), item),
    language: code,
  }),

  navigate: (item: Row, code: string): Promise<boolean> =>
    handOver(
      getLanguage(code).handOver ?? `${code}Detail`,
      wordDetailRouter.buildData(item, code),
      getWordDetailRoute(code),
    ),
};
