/* No screen of the app uses this module: it is offered to other callers. */
import {
  getFlashcardHandlerConfig,
  getLanguage,
  LANGUAGES,
  toWord,
  type WordRecord,
} from '@/languages';
import { sample } from './deck';
import { wordDetailRouter, type WordDetailRecord } from './handOver';
import { loadVocabulary } from './load';
import type { Row } from '@/text/record';

/** How the words of one vocabulary are loaded and read. */
export interface FlashcardHandler {
  language: string;
  /** The vocabulary's rows as they came; null when there are none. */
  loadFlashcards: () => Promise<readonly Row[] | null>;
  transform: (row: Row) => WordRecord;
  buildDetail: (item: Row) => WordDetailRecord;
}

/** Null for a code without a vocabulary, and for one whose file the home screen samples itself. */
export function getFlashcardHandler(code: string): FlashcardHandler | null {
  const source = getFlashcardHandlerConfig(code)?.sourceType;
  const isKnown = Object.hasOwn(LANGUAGES, code) || source === 'cloud';
  if (!isKnown || source === 'mixin') return null;
  return {
    language: code,
    async loadFlashcards() {
      const rows = sample(code, await loadVocabulary(code));
      return rows.length > 0 ? rows : null;
    },
    transform: (row) => toWord(getLanguage(code), row),
    buildDetail: (item) => wordDetailRouter.buildData(item, code),
  };
}

export const getDetailBuilder = (code: string): FlashcardHandler['buildDetail'] | null =>
  getFlashcardHandler(code)?.buildDetail ?? null;
