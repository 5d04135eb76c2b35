import { callFunction, type CallResult } from '@/platform/cloud';
import { FILE_PATIENCE } from '@/platform/silence';
import { storage } from '@/platform/storage';
import { t } from '@/i18n';
import { readsChinese } from '@/i18n/translation';
import { back, pageAddress, push, toast } from '@/runtime';
import { loadHanzi } from '@/text/hanzi';
import { plain } from '@/text/plain';
import { readQuery } from '@/text/search';
import { withoutRemarks } from '@/text/senses';
import { Refused, whyNoAnswer } from '@/utils/failures';
import { loadAllMeanings, translate } from '@/vocabulary/meanings';

/** A character with its reading in a dialect. */
export interface Reading {
  hanzi: string;
  /** In phonetic signs; empty where no reading is known. */
  yinbiao: string;
  /** Other forms of the character, as in traditional texts. */
  forms?: string;
  /**
   * If several characters are written alike today: the words, separated by spaces, in which this
   * one is meant. After "…" stands a word that may end a longer one (一只 in 另一只).
   */
  words?: string;
  /** A note on the reading. */
  explain?: string;
}

/** Shown where no reading is known. */
export const UNKNOWN = '?';

export interface Dialect {
  category: string;
  dialect: string;
}

/** With "1", the pages that list dialects let the user choose one for the annotation screen. */
export interface Choosing {
  selectMode?: string;
}

/** The dialects by category. */
export type Categories = Readonly<Record<string, readonly string[]>>;

const PATIENCE = { timeout: FILE_PATIENCE };

/** The data of an answer, with the texts that explain them; throws a `Refused` when none came. */
async function dataOf<T>(asked: Promise<CallResult<{ data?: unknown }>>): Promise<T> {
  const [answer] = await Promise.all([asked, loadAllMeanings(), loadHanzi()]);
  if (answer.ok && answer.data) return answer.data as T;
  throw new Refused(whyNoAnswer(answer, t('yindianLoadFailed')));
}

export const loadCategories = () =>
  dataOf<Categories>(callFunction('vocabService', { action: 'getYindianCategories' }, PATIENCE));
export const loadDialects = (category: string) =>
  dataOf<readonly string[]>(
    callFunction('vocabService', { action: 'getYindianDialects', category }, PATIENCE),
  );
export const loadReadings = (dialect: Dialect) =>
  dataOf<readonly Reading[]>(
    callFunction('vocabService', { action: 'getYindianCharData', ...dialect }, PATIENCE),
  );

/** The name of a dialect or a category, with a translation for readers without Chinese. */
export function nameOf(place: string): string {
  const { text, language } = translate(place);
  const name = withoutRemarks(text);
  return readsChinese(language) || name === place ? name : `${place} ${name}`;
}

/** Opens a page of this area, or says why it can't. */
export async function open(address: string): Promise<void> {
  if (!(await push(address))) void toast(t('networkRequestError'));
}

export const addressOf = (screen: string, query: Partial<Dialect> & Choosing): string =>
  pageAddress(`/pages/yindian/${screen}`, { ...query });

const CHOICE = 'selected_dialect';

/**
 * Opens the characters of a dialect. If the user is choosing one for the annotation screen, takes
 * it back there instead, `pages` pages down.
 */
export function choose(dialect: Dialect, { selectMode }: Choosing, pages: number) {
  if (selectMode !== '1') return open(addressOf('detail', dialect));
  storage.set(CHOICE, JSON.stringify(dialect));
  return back(pages);
}

/** The dialect that was chosen for the annotation screen since it last asked. */
export function takeChoice(): Dialect | undefined {
  const choice = storage.get<string>(CHOICE);
  storage.remove(CHOICE);
  return choice ? (JSON.parse(choice) as Dialect) : undefined;
}

/** Whether the name of a dialect or a category holds what was typed. */
export const isNamed = (place: string, typed: string): boolean =>
  plain(nameOf(place)).includes(readQuery(typed).sought);

/** The dialects whose name holds the query, and the categories whose name does. */
export function findDialects(categories: Categories, typed: string) {
  const entries = Object.entries(categories);
  return {
    dialects: entries.flatMap(([category, names]) =>
      names.filter((name) => isNamed(name, typed)).map((dialect) => ({ category, dialect })),
    ),
    categories: entries.filter(([category]) => isNamed(category, typed)),
  };
}

/** Whether a character, or another form of it, was typed. */
export const isWritten = ({ hanzi, forms = '' }: Reading, typed: string): boolean =>
  (hanzi + forms).includes(typed.trim());

/** Phonetic signs and marks, but for those that tell a tone, or make "ü" of "u". */
const PHONETIC = /(?![˥-˩\u0300\u0301\u0304\u0308\u030C])[ß-Ͽᴀ-ᶿ]/g;

/** Signs that stand for two others, or for a letter. */
const OTHERWISE: Readonly<Record<string, string>> = {
  ʦ: 'ts',
  ʣ: 'dz',
  ʧ: 'tʃ',
  ʤ: 'dʒ',
  ʨ: 'tɕ',
  ʥ: 'dʑ',
  ɡ: 'g',
};
const spelled = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[ʦʣʧʤʨʥɡ]/g, (sign) => OTHERWISE[sign] ?? sign);

/**
 * Finds readings by character or by sound. A phonetic sign finds only itself, any other letter also
 * the signs that are like it: "s" finds "ʂ".
 */
export function findReadings(readings: readonly Reading[], typed: string): readonly Reading[] {
  const signs = new Set(spelled(typed).match(PHONETIC));
  const others = new RegExp(`[^${[...signs].join('')}]+`, 'g');
  const soundOf = (text: string) => spelled(text).replace(others, (letters) => plain(letters));
  const sought = soundOf(typed.trim()) || typed.trim();
  return readings.filter(
    (reading) => isWritten(reading, typed) || soundOf(reading.yinbiao).includes(sought),
  );
}

const segmenter = new Intl.Segmenter('zh', { granularity: 'word' });

/**
 * Returns a check whether a word of the text stands at a place, and not the end of one word with
 * the beginning of the next (街头|发现).
 */
function wordFinder(text: string) {
  const parts = segmenter.segment(text);
  const partAt = (place: number) => parts.containing(place)?.index ?? text.length;
  return (entry: string, place: number): boolean => {
    const word = entry.replace('…', '');
    const start = text.indexOf(word, place - word.length + 1);
    if (start < 0 || start > place) return false;
    const end = start + word.length;
    if (word !== entry) return partAt(end) === end;
    return partAt(start) === partAt(end - 1) || (partAt(start) === start && partAt(end) === end);
  };
}

/** Punctuation isn't read, nor are symbols (～): they stand for themselves. */
export const standsForItself = (sign: string): boolean => /^[\p{P}\p{S}]/u.test(sign);

/** Each character of a text with its reading; of several readings the last one in the list. */
export function annotate(typed: string, readings: readonly Reading[]): Reading[] {
  const known = new Map<string, Reading>();
  const inWords = new Map<string, Reading[]>();
  for (const reading of readings) {
    const { hanzi, yinbiao, forms = '', words } = reading;
    if (words) inWords.set(hanzi, [...(inWords.get(hanzi) ?? []), reading]);
    if (yinbiao) for (const form of words ? forms : [hanzi, ...forms]) known.set(form, reading);
  }

  const text = typed.replace(/\s/g, '');
  const isWordAt = wordFinder(text);
  return Array.from(text.matchAll(/./gu), ({ 0: hanzi, index }) => {
    const meant = inWords
      .get(hanzi)
      ?.find(({ words = '' }) => words.split(' ').some((word) => isWordAt(word, index)));
    const { yinbiao } = meant ?? known.get(hanzi) ?? {};
    if (!yinbiao) return { hanzi, yinbiao: standsForItself(hanzi) ? hanzi : UNKNOWN };
    // Spaces separate the characters, so "/" separates several readings of one.
    return { hanzi, yinbiao: yinbiao.replace(/\s+/g, '/') };
  });
}
