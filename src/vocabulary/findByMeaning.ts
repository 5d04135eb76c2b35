import { promiseTimeout } from '@vueuse/core';
import { getCurrentLanguage } from '@/i18n';
import type { StudyLanguage } from '@/languages';
import type { Search } from '@/languages/dictionary';
import { textOf } from '@/languages/word';
import type { Row } from '@/text/record';
import { BORDER, plainTexts, readQuery } from '@/text/search';
import { allMeanings, CHINESE, knownMeanings, tellOf } from './meanings';

const REMARK = /\s*\([^)]*\)/g;

/** A sense without its remark, and an English verb without its particle. */
const senseOf = (text: string): string => text.replace(REMARK, '').replace(/^(not )?to /, '$1');

/** The senses of a text, each on a line of its own, as they are typed. */
const linesOf = (text: string): string =>
  `\n${text
    .split(/\s*[;；؛]\s*/)
    .map(senseOf)
    .join('\n')}\n`;

const HAN = /\p{Script=Han}/u;
/** One letter is no word. */
const ENGLISH = /^[a-z][a-z '-]+$/i;

/** What each word means in the reader's language and in English. */
async function readMeanings(
  words: readonly Row[],
  language: StudyLanguage,
  reader: string,
): Promise<string[]> {
  await allMeanings(reader);
  const texts = await plainTexts(words, (word) => {
    const chinese = textOf(word, language, 'meaning');
    const told = [...new Set([reader, 'en'])].map(
      (code) => tellOf(word, language, chinese, code).text,
    );
    return linesOf(told.join(';'));
  });
  return texts.split(BORDER);
}

/** Milliseconds; what was found by then is shown without what else means it. */
const PATIENCE = 1500;

/**
 * Lets a search also find words by what they mean in the reader's language and in English: those that
 * mean what was typed stand behind those that are it, and those whose meaning begins so stand last.
 */
export function alsoByMeaning(
  search: Search,
  words: readonly Row[],
  language: StudyLanguage,
): Search {
  const read = new Map<string, Promise<string[]>>();
  function meaningsFor(reader: string) {
    // A table may arrive later, when the network is back.
    const version = `${reader} ${knownMeanings()}`;
    const reading = read.get(version) ?? readMeanings(words, language, reader);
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
    const { sought } = readQuery(senseOf(query));
    const having = (part: string) => words.filter((_, place) => texts?.[place]?.includes(part));
    const beginning = having(`\n${sought}`);
    const within = having(` ${sought}`);
    if (beginning.length + within.length === 0) return found;
    const meaning = having(`\n${sought}\n`);
    const isIt = (row: Row) =>
      ['word', 'reading'].some(
        (field) => textOf(row, language, field).toLowerCase() === query.toLowerCase(),
      );
    // Chinese, and what a reader of Chinese types, is found as it stands in the words themselves.
    const first = HAN.test(query) || isChinese() ? found : found.filter(isIt);
    return distinct([...first, ...meaning, ...beginning, ...found, ...within]);
  }

  return (typed) => {
    const query = typed.trim();
    if (!isChinese()) return query ? find(query, getCurrentLanguage()) : search(typed);
    return ENGLISH.test(query) ? find(query, 'en') : search(typed);
  };
}
