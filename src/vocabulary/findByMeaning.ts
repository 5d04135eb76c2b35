import { promiseTimeout } from '@vueuse/core';
import { getCurrentLanguage } from '@/i18n';
import type { StudyLanguage } from '@/languages';
import type { Search } from '@/languages/dictionary';
import { textOf } from '@/languages/word';
import type { Row } from '@/text/record';
import { BORDER, plainTexts, readQuery } from '@/text/search';
import { inOneSpelling } from '@/text/vietnamese';
import { allMeanings, CHINESE, knownMeanings, tellOf } from './meanings';

const REMARK = /\s*\([^)]*\)/g;

/** A sense without its remark, and an English verb without its particle. */
const senseOf = (text: string): string => text.replace(REMARK, '').replace(/^(not )?to /, '$1');

/** The senses of a text, each on a line of its own. */
const linesOf = (text: string): string =>
  `\n${text
    .replace(REMARK, '')
    .split(/\s*[;；؛,，、]\s*/)
    .map(senseOf)
    .join('\n')}\n`;

const HAN = /\p{Script=Han}/u;
/** One letter is no word. */
const ENGLISH = /^[a-z][a-z '-]+$/i;

/** Stands around what a word is called, and how it is read. */
const NAME = '\u0001';

/** Writes alike what has several spellings, in a language's words and in what they mean to a reader. */
const speller =
  ({ spelling }: StudyLanguage, reader: string) =>
  (text: string): string =>
    reader === 'vi' ? inOneSpelling(text) : (spelling?.(text) ?? text);

/** The Chinese texts that say what a word means. */
type ChineseOf = (word: Row) => readonly string[];

/** What each word is called, and what it means in Chinese, in the reader's language and in English. */
async function readMeanings(
  words: readonly Row[],
  language: StudyLanguage,
  reader: string,
  chineseOf: ChineseOf,
): Promise<string[]> {
  await allMeanings(reader);
  const spell = speller(language, reader);
  const codes = [...new Set([CHINESE, reader, 'en'])];
  const texts = await plainTexts(words, (word) => {
    const names = ['word', 'reading'].map((field) => textOf(word, language, field));
    const told = chineseOf(word).flatMap((chinese) =>
      codes.map((code) => tellOf(word, language, chinese, code).text),
    );
    return spell(NAME + names.join(NAME) + NAME + linesOf(told.join(';')));
  });
  return texts.split(BORDER);
}

/** Milliseconds; what was found by then is shown without what else means it. */
const PATIENCE = 1500;

/**
 * Lets a search also find words by what they mean in the reader's language and in English: those that
 * mean what was typed stand behind those that are it, and those whose meaning begins so stand last.
 * `chineseOf` says what a word means where that is more than one text.
 */
export function alsoByMeaning(
  search: Search,
  words: readonly Row[],
  language: StudyLanguage,
  chineseOf: ChineseOf = (word) => [textOf(word, language, 'meaning')],
): Search {
  const read = new Map<string, Promise<string[]>>();
  function meaningsFor(reader: string) {
    // A table may arrive later, when the network is back.
    const version = `${reader} ${knownMeanings()}`;
    const reading = read.get(version) ?? readMeanings(words, language, reader, chineseOf);
    read.set(version, reading);
    return reading;
  }
  const isChinese = () => getCurrentLanguage() === CHINESE;
  if (!isChinese()) void meaningsFor(getCurrentLanguage());

  /** Another search may give rows of its own for the same words. */
  const nameOf = (row: Row) =>
    ['word', 'reading', 'meaning'].map((field) => textOf(row, language, field)).join(BORDER);
  function distinct(rows: readonly Row[]): Row[] {
    const known = new Map<string, Row>();
    for (const row of rows) if (!known.has(nameOf(row))) known.set(nameOf(row), row);
    return [...known.values()];
  }

  async function find(query: string, reader: string): Promise<readonly Row[]> {
    const reading = Promise.race([meaningsFor(reader), promiseTimeout(PATIENCE)]);
    const [found, texts] = await Promise.all([search(query), reading]);
    const { sought } = readQuery(speller(language, reader)(senseOf(query)));
    const having = (part: string) => words.filter((_, place) => texts?.[place]?.includes(part));
    const beginning = having(`\n${sought}`);
    const within = having(` ${sought}`);
    if (beginning.length + within.length === 0) return found;
    const meaning = having(`\n${sought}\n`);
    const isIt = (row: Row) =>
      ['word', 'reading'].some(
        (field) => textOf(row, language, field).toLowerCase() === query.toLowerCase(),
      );
    const called = having(NAME + sought + NAME);
    if (isChinese()) {
      // What he types may be pinyin. Words that are explained in English rank by what they mean.
      const isExplanation = (row: Row) =>
        chineseOf(row).some((text) => text.toLowerCase().includes(query.toLowerCase()));
      const first = found.filter((row) => !isExplanation(row) || called.includes(row));
      return distinct([...first, ...meaning, ...beginning, ...found, ...within]);
    }
    const first = [...found.filter(isIt), ...meaning, ...called];
    // So is Chinese, but its characters may be whole words of the reader's own language.
    if (HAN.test(query)) return distinct([...first, ...found, ...beginning, ...within]);
    return distinct([...first, ...beginning, ...found, ...within]);
  }

  return (typed) => {
    const query = typed.trim();
    if (!isChinese()) return query ? find(query, getCurrentLanguage()) : search(typed);
    return ENGLISH.test(query) ? find(query, 'en') : search(typed);
  };
}
