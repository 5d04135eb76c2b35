/*
 * Loads the tables behind the conversion panels and wraps each one in a `Writer`. Loading is the
 * asynchronous half: once a writer is there, it converts part after part synchronously from the
 * table it holds. When no table or converter comes, the loaders throw a `Refused`, whose message
 * the conversion shows to the user in place of its general one.
 */
import { $t } from '@/i18n';
import type { ActionName } from '@/platform/functions';
import type { Piece } from '@/text/convert';
import { Refused, whyNoAnswer, withFiles } from '@/utils/failures';
import { filesOf, loadConverter } from '@/vocabulary/conversions';
import { loadTables } from '@/vocabulary/storedTables';
import {
  convertHanNomToVietnamese,
  convertVietnameseToHanNom,
  indexHomons,
  readingsOf,
  type HomonPair,
} from './hannom';
import { wordWriter, type Flags, type WordRules, type WordTable } from './words';

export interface Writer {
  write: (text: string, flags: Flags) => string;
  /** The same piece by piece: each source with its conversion. */
  pieces?: (text: string) => readonly Piece<string>[];
  /** Text between the converted parts of a long text. */
  joint?: string;
}

/** A table that only the backend has. */
async function loadMapping<T>(name: string, action: ActionName<'vocabService'>): Promise<T> {
  const none = $t('noContent');
  // Keeps the general text when loading fails without a call of `onRefusal`.
  let reason = none;
  // The name goes into both storage keys, as in `homonMappingData` and `homonMappingDataTime`, so
  // each table needs a name of its own.
  const loaded = await loadTables(
    [{ key: `${name}MappingData`, call: ['vocabService', { action }] }],
    `${name}MappingDataTime`,
    { onRefusal: (answer) => (reason = whyNoAnswer(answer, none)) },
  );
  if (!loaded) throw new Refused(`${$t('loadMappingFailed')}: ${reason}`);
  // The cast checks nothing at run time: `T` has to fit what the action returns.
  return loaded.tables[0] as T;
}

const loadHomons = () => loadMapping<HomonPair[]>('homon', 'getHomonMapping');

/** Writes Vietnamese in characters. */
export async function writeHannom(): Promise<Writer> {
  // The index is built once per load and serves every part of a text.
  const index = indexHomons(await loadHomons());
  return { write: (text, flags) => convertVietnameseToHanNom(text, index, flags) };
}

export async function readHannom(): Promise<Writer> {
  const readings = readingsOf(await loadHomons());
  return { write: (text) => convertHanNomToVietnamese(text, readings), joint: ' ' };
}

/**
 * One answer holds the tables for both directions; each caller takes its half.
 */
const loadZhuang = () =>
  loadMapping<Record<'latin2guzhuang' | 'guzhuang2latin', WordTable>>(
    'guzhuang',
    'getGuzhuangMapping',
  );

/** Writes Zhuang in its old characters. */
export const writeZhuang = async (): Promise<Writer> => ({
  write: wordWriter((await loadZhuang()).latin2guzhuang, { asListed: true }),
});

export async function readZhuang(): Promise<Writer> {
  const write = wordWriter((await loadZhuang()).guzhuang2latin, { keepsBlanks: true });
  // Ignores the user's flags, so a word shows one reading and no brackets.
  return { write: (text) => write(text, { showAll: false, showDualText: false }) };
}

/**
 * These names are built into action names and text keys, so a new one needs both.
 */
export type LivingLanguage = 'English' | 'German' | 'Thai';

/** Writes the words of a living language in Chinese characters. */
export const writeWords =
  (language: LivingLanguage, rules: WordRules) => async (): Promise<Writer> => {
    // "Thai" gives the name `thaiHanzi` and the action `getThaiHanziMapping`.
    const table = await loadMapping<WordTable>(
      `${language.toLowerCase()}Hanzi`,
      `get${language}HanziMapping`,
    );
    return { write: wordWriter(table, rules) };
  };

/** Writes Chinese by its sound. */
export const writeSounds =
  (type: string) =>
  async (form: string): Promise<Writer> => {
    const converter = await loadConverter(type, form);
    // A converter that didn't come is an empty value here, not an error, and would otherwise break
    // only when the panel uses it.
    if (!converter) throw new Refused(withFiles($t('dataLoadFailed'), ...filesOf(type)));
    return converter;
  };
