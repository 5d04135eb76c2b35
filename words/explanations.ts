/**
 * Translates the words' Chinese meanings into the other interface languages: one file a language
 * for the meanings that many word lists share, and one in English for those of a single list.
 */
import { readdirSync } from 'node:fs';
import { explainer, type Explain, type MeaningTable } from '@/text/meanings';
import { meaningsIn } from '@/text/senses';
import { meaningOf } from './courses';
import type { Meaning, Word } from './entry';
import { signCharacters } from './lists/nushu';
import { object } from './maps';
import { at, table } from './table';
import { inTraditional } from './traditional';

const sensesOf = (zh: string) => [...new Set([zh, ...meaningsIn(zh)])];

/** The senses of all meanings, each with the English of those that have it. */
function sensesWith(meanings: readonly Meaning[]): Map<string, string[]> {
  const senses = new Map<string, string[]>();
  for (const { zh, en } of meanings) {
    for (const sense of sensesOf(zh)) senses.set(sense, [...(senses.get(sense) ?? []), en]);
  }
  return senses;
}

/** The Chinese of each meaning, with its part of speech where a sense of it means something else too. */
function keysOf(meanings: readonly Meaning[]): Map<string, string> {
  const senses = sensesWith(meanings);
  const isShared = (sense: string) => (senses.get(sense)?.length ?? 0) > 1;
  return new Map(
    meanings.map(({ id, pos, zh }) => [id, sensesOf(zh).some(isShared) ? `${zh}|${pos}` : zh]),
  );
}

const textsByKey = (keys: ReadonlyMap<string, string>, texts: ReadonlyMap<string, string>) =>
  Object.fromEntries(
    [...keys].flatMap(([id, key]) => (texts.has(id) ? [[key, texts.get(id) as string]] : [])),
  );

const englishOf = (meanings: readonly Meaning[]) =>
  textsByKey(keysOf(meanings), new Map(meanings.map(({ id, en }) => [id, en])));

/**
 * What the characters and words mean that the cards of the character sets name, beside the meanings:
 * the commonest sense of each, in English.
 */
const sensesInEnglish = (): MeaningTable =>
  Object.fromEntries(table('senses.csv').map(({ zh = '', en = '' }) => [zh, en]));

/** Translates a Chinese text into English by the shared meanings and senses. */
export const sharedEnglish = (): Explain =>
  explainer(englishOf(table('meanings.csv') as Meaning[]), { senses: sensesInEnglish() });

/** The interface languages, each with the texts of its table in a folder, by the column `key`. */
const readTexts = (folder: string, key: string): Map<string, Map<string, string>> =>
  new Map(
    readdirSync(at(folder))
      .sort()
      .map((name) => [
        name.replace('.csv', ''),
        new Map(table(`${folder}/${name}`).map((row) => [row[key] ?? '', row.text ?? ''])),
      ]),
  );

/** The interface languages, each with its texts by the ids of their meanings. */
export const readExplanations = () => readTexts('meanings', 'id');

/**
 * English for texts that are no whole text of the shared meanings and senses, where it differs from
 * what these make of its parts.
 */
function rareTexts(words: readonly Word[], meanings: readonly Meaning[]): MeaningTable {
  const known = new Set([...meanings.map(({ zh }) => zh), ...Object.keys(sensesInEnglish())]);
  const english = new Map(table('places.csv').map(({ zh = '', en = '' }) => [zh, en]));
  // A sense of several meanings gets the English of all, for texts that don't tell which is meant.
  for (const [sense, texts] of sensesWith(meanings)) {
    if (texts.length > 1 && !known.has(sense)) english.set(sense, [...new Set(texts)].join('; '));
  }
  const explain = sharedEnglish();
  for (const { zh, en, pos, about, about_en = '' } of words) {
    if (en && !known.has(zh) && !english.has(zh) && explain(zh, pos) !== en) english.set(zh, en);
    if (about) english.set(about, about_en);
  }
  return Object.fromEntries(english);
}

/** Every Chinese text that the app shows of a word, a character or a place. */
function shownTexts(words: readonly Word[]): Set<string> {
  const texts = [
    ...words.flatMap((word) => [
      word.zh,
      meaningOf(word),
      word.definition_yue ?? '',
      ...sensesOf(word.zh),
      word.about ?? '',
    ]),
    ...table('places.csv').map(({ zh = '' }) => zh),
    ...table('sawndip.csv').map(({ zh = '' }) => zh),
    ...table('maps/hannom-meanings.csv').map(({ zh = '' }) => zh),
    ...table('maps/kangxi.csv').map(({ zh = '' }) => zh),
  ];
  return new Set(texts.filter((text) => /\p{Script=Han}/u.test(text)));
}

const TRADITIONAL = 'zh-TW';

/**
 * The texts for readers of Traditional Chinese. A text that the meanings don't have is only written
 * in traditional characters.
 */
function traditionalTexts(
  words: readonly Word[],
  meanings: readonly Meaning[],
  own: ReadonlyMap<string, string> = new Map(),
) {
  const shared = new Map(meanings.map(({ id, zh }) => [zh, own.get(id) ?? inTraditional(zh)]));
  const further = [...shownTexts(words)].filter((text) => !shared.has(text));
  // The characters of signs are only written otherwise, never said in other words.
  further.push(...signCharacters());
  return {
    shared: Object.fromEntries(shared),
    further: Object.fromEntries(further.map((text) => [text, inTraditional(text)])),
  };
}

const file = (texts: object) => `${object(Object.entries(texts))}\n`;

export function makeExplanations(
  words: readonly Word[],
  meanings: readonly Meaning[],
): [path: string, text: string][] {
  const keys = keysOf(meanings);
  const english = englishOf(meanings);
  const explanations = readExplanations();
  const traditional = traditionalTexts(words, meanings, explanations.get(TRADITIONAL));
  return [
    ['meanings/en.json', file(english)],
    ...[...explanations].map(([code, texts]): [string, string] => [
      `meanings/${code}.json`,
      file(code === TRADITIONAL ? traditional.shared : textsByKey(keys, texts)),
    ]),
    ['meanings/senses/en.json', file(sensesInEnglish())],
    ...[...readTexts('senses', 'zh')].map(([code, texts]): [string, string] => [
      `meanings/senses/${code}.json`,
      file(Object.fromEntries(texts)),
    ]),
    ['meanings/particular/english.json', file(rareTexts(words, meanings))],
    [`meanings/particular/${TRADITIONAL}.json`, file(traditional.further)],
  ];
}
