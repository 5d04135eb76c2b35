import { promiseTimeout } from '@vueuse/core';
import { computed, shallowReactive } from 'vue';
import { getCurrentLanguage } from '@/i18n';
import type { StudyLanguage } from '@/languages';
import { columnsOf, textOf } from '@/languages/word';
import { explainer, wholeTexts, type Explain, type MeaningTable } from '@/text/meanings';
import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { first, isRecord, type Row } from '@/text/record';
import { meaningsIn, withoutRemarks } from '@/text/senses';
import { getCdnUrl } from '@/utils/cdn';

/**
 * The vocabularies explain their words in Chinese. Whoever reads another language gets each Chinese
 * text explained in it, by tables of the content store: one a language, and one in English for what
 * only few vocabularies have.
 */
export const CHINESE = 'zh-CN';
const ENGLISH = 'en';
const TRADITIONAL = 'zh-TW';
/** What only few vocabularies have, for each reader. */
const rareFor = (reader: string): string =>
  `particular/${reader === TRADITIONAL ? TRADITIONAL : 'english'}`;
const SAME = 'particular/same';

/** The tables that have arrived; what is shown is drawn again when another one does. */
const tables = shallowReactive(new Map<string, MeaningTable>());

/** How many tables are here: whatever was made of them may be made anew with more. */
export const knownMeanings = (): number => tables.size;

const TIMEOUT = 30_000;

async function fetchTable(name: string): Promise<void> {
  const url = getCdnUrl(`meanings/${name}.json`);
  const { status, body } = await http.json<MeaningTable>(url, { timeout: TIMEOUT });
  if (status !== 200 || !isRecord(body)) return;
  tables.set(name, body);
  void dataCache.set(`meanings_${name}`, body);
}

const underWay = new Map<string, Promise<void>>();

/** Whoever asks for a table that is on its way shares it; one that didn't come is asked for again. */
function fetchOnce(name: string): Promise<void> {
  const fetching =
    underWay.get(name) ??
    fetchTable(name).finally(() => {
      if (!tables.has(name)) underWay.delete(name);
    });
  underWay.set(name, fetching);
  return fetching;
}

/** The device's copy serves at once; a newer table takes its place when it comes. */
async function load(name: string): Promise<void> {
  if (!tables.has(name)) {
    const copy = await dataCache.get<MeaningTable>(`meanings_${name}`);
    if (copy && !tables.has(name)) tables.set(name, copy);
  }
  const fetching = fetchOnce(name);
  if (!tables.has(name)) await fetching;
}

const explainers = computed(() => {
  const tableOf = (name: string) => tables.get(name) ?? {};
  const same = tableOf(SAME);
  const codes = new Set([ENGLISH, ...tables.keys()]);
  const all = [...codes].map((code): [string, Explain] => {
    const whole = code === ENGLISH ? tableOf(rareFor(code)) : undefined;
    return [code, explainer(tableOf(code), { same, whole })];
  });
  const traditional = wholeTexts(tableOf(TRADITIONAL), tableOf(rareFor(TRADITIONAL)));
  return new Map(all).set(TRADITIONAL, traditional);
});

/** Words don't wait longer for what they mean. */
const PATIENCE = 1500;

/** What the commonest words mean to the reader; it comes with the first words. */
export async function loadMeanings(reader = getCurrentLanguage()): Promise<void> {
  if (reader === CHINESE) return;
  await Promise.race([load(reader), promiseTimeout(PATIENCE)]);
}

/**
 * Also the rarer ones, and English for what his language has no text for. Whatever can't change any
 * more once it is made has to wait for them.
 */
export async function allMeanings(reader = getCurrentLanguage()): Promise<void> {
  if (reader !== CHINESE) await Promise.all([reader, ENGLISH, SAME, rareFor(reader)].map(load));
}

/** The same for what is drawn again when they come. */
export const loadAllMeanings = (reader = getCurrentLanguage()): Promise<void> =>
  Promise.race([allMeanings(reader), promiseTimeout(PATIENCE)]);

/** A text and the interface language that it stands in. */
export interface Told {
  text: string;
  language: string;
}

const HAN = /\p{Script=Han}/u;

/** What parts the senses of a text where that isn't a semicolon and a blank. */
const SEPARATORS: Readonly<Record<string, string>> = {
  ...Object.fromEntries(['ar', 'fa', 'ur', 'ug'].map((code) => [code, '؛ '])),
  ...Object.fromEntries(['ja', 'zh-TW'].map((code) => [code, '；'])),
};

/** Whether a word is explained by itself, which only says something to readers of Chinese. */
export const repeatsWord = ({ text, language }: Told, word: string): boolean =>
  language !== CHINESE &&
  language !== TRADITIONAL &&
  meaningsIn(withoutRemarks(text)).includes(word);

interface Known {
  partOfSpeech?: string;
  /** What the word's own row says in English. */
  english?: string;
}

/** A Chinese text as it reads in the reader's language, else in English, else as it stands. */
export function tell(
  chinese: string,
  { partOfSpeech = '', english = '' }: Known = {},
  reader = getCurrentLanguage(),
): Told {
  const asItStands = { text: chinese, language: CHINESE };
  if (reader === CHINESE) return asItStands;
  if (chinese && !HAN.test(chinese)) return { text: chinese, language: ENGLISH };
  const explain = (code: string) => explainers.value.get(code)?.(chinese, partOfSpeech);
  const inEnglish = english.replace(/\s*\|\s*/g, '; ');
  if (reader === ENGLISH && inEnglish) return { text: inEnglish, language: ENGLISH };
  const own = explain(reader)?.replaceAll('; ', SEPARATORS[reader] ?? '; ');
  if (own) return { text: own, language: reader };
  const text = reader === TRADITIONAL ? '' : inEnglish || explain(ENGLISH);
  return text ? { text, language: ENGLISH } : asItStands;
}

/** A Chinese text of a word's record, told to the reader with the help of what else stands there. */
export function tellOf(
  record: Row,
  language: StudyLanguage,
  chinese: string,
  reader = getCurrentLanguage(),
): Told {
  // Some vocabularies have a column for each interface language.
  const own = language.card?.translated && reader !== CHINESE ? first(record, [reader]) : '';
  if (own) return { text: own, language: reader };
  const word = textOf(record, language, 'word');
  const known = {
    partOfSpeech: first(record, columnsOf(language, 'wordClass')),
    english: first(record, columnsOf(language, 'inEnglish')),
  };
  const told = tell(chinese, known, reader);
  // Whoever learns his own language would read the word once more.
  return repeatsWord(told, word) ? tell(chinese, known, ENGLISH) : told;
}

/** Chinese that stands for itself, in the characters that its reader writes. */
export const asWritten = (chinese: string, reader = getCurrentLanguage()): string =>
  (reader === TRADITIONAL && tables.get(rareFor(reader))?.[chinese]) || chinese;
