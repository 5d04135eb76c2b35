import { promiseTimeout } from '@vueuse/core';
import { getCurrentLanguage } from '@/i18n';
import type { StudyLanguage } from '@/languages';
import type { Search } from '@/languages/dictionary';
import { textOf } from '@/languages/word';
import type { Row } from '@/text/record';
import { BORDER, plainTexts, readQuery } from '@/text/search';
import { allMeanings, CHINESE, tellOf } from './meanings';

const REMARK = /\s*\([^)]*\)/g;

/** The senses of a text, each on a line of its own, as they are typed. */
const linesOf = (text: string): string =>
  `\n${text
    .replace(REMARK, '')
    .replace(/\bto /g, '')
    .split(/\s*[;；؛]\s*/)
    .join('\n')}\n`;

const HAN = /\p{Script=Han}/u;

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
    const reading = read.get(reader) ?? readMeanings(words, language, reader);
    read.set(reader, reading);
    return reading;
  }
  const isChinese = () => getCurrentLanguage() === CHINESE;
  if (!isChinese()) void meaningsFor(getCurrentLanguage());

  async function find(query: string, reader: string): Promise<readonly Row[]> {
    const reading = Promise.race([meaningsFor(reader), promiseTimeout(PATIENCE)]);
    const [found, texts] = await Promise.all([search(query), reading]);
    const { sought } = readQuery(query);
    const having = (...parts: string[]) =>
      words.filter((_, place) => parts.some((part) => texts?.[place]?.includes(part)));
    const beginning = having(`\n${sought}`, ` ${sought}`);
    if (beginning.length === 0) return found;
    const meaning = having(`\n${sought}\n`);
    const isWord = (row: Row) =>
      textOf(row, language, 'word').toLowerCase() === query.toLowerCase();
    // Chinese is found as it stands in the words themselves.
    const first = HAN.test(query) ? found : found.filter(isWord);
    return [...new Set([...first, ...meaning, ...found, ...beginning])];
  }

  return (typed) => {
    const query = typed.trim();
    return query && !isChinese() ? find(query, getCurrentLanguage()) : search(typed);
  };
}
