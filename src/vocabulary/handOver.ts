import { getLanguage, getWordDetailRoute, toWord, type WordRecord } from '@/languages';
import { storage } from '@/platform/storage';
import { push, toast } from '@/runtime';
import type { Row } from './record';

let lastTime = 0;

/**
 * Gives a record to the screen at `route`, which reads it once from storage and removes it there.
 * False, with a message, when the screen didn't open.
 */
export async function handOver(prefix: string, record: object, route: string): Promise<boolean> {
  lastTime = Math.max(Date.now(), lastTime + 1);
  const key = `${prefix}_${lastTime}`;
  if (storage.set(key, record) && (await push(`${route}?storageKey=${key}`))) return true;
  storage.remove(key);
  void toast('页面跳转失败');
  return false;
}

export type WordDetailRecord = WordRecord & { language: string };

/** Opens a word on the word screen of its language. */
export const wordDetailRouter = {
  /** Made anew from the word's own row, since a card or a list carries only what it shows. */
  buildData: (item: Row, code: string): WordDetailRecord => ({
    ...toWord(getLanguage(code), (item.fullData as Row | undefined) ?? item),
    language: code,
  }),

  navigate: (item: Row, code: string): Promise<boolean> =>
    handOver(
      getLanguage(code).handOver ?? `${code}Detail`,
      wordDetailRouter.buildData(item, code),
      getWordDetailRoute(code),
    ),
};
