import { promiseTimeout } from '@vueuse/core';
import { getCurrentLanguage } from '@/i18n';
import type { StudyLanguage } from '@/languages';
import { textOf } from '@/languages/word';
import { forgiving } from '@/text/plain';
import type { Row } from '@/text/record';
import { CHINESE, tellOf } from './meanings';

const REMARK = /\s*\([^)]*\)/g;

/** The senses of a text, each on a line of its own, as they are typed. */
const linesOf = (text: string): string =>
  `\n${forgiving(text)
    .replace(REMARK, '')
    .replace(/\bto /g, '')
    .split(/\s*[;；؛]\s*/)
    .join('\n')}\n`;

/** So many words are explained at a time, lest typing stutters. */
const BATCH = 2000;

async function readMeanings(
  words: readonly Row[],
  language: StudyLanguage,
  reader: string,
): Promise<string[]> {
  const known = new Map<string, string>();
  const texts: string[] = [];
  for (const word of words) {
    const chinese = textOf(word, language, 'meaning');
    const told = [...new Set([reader, 'en'])].map(
      (code) => tellOf(word, language, chinese, code).text,
    );
    const text = told.join(';');
    const lines = known.get(text) ?? linesOf(text);
    known.set(text, lines);
    if (texts.push(lines) % BATCH === 0) await promiseTimeout(0);
  }
  return texts;
}

const HAN = /\p{Script=Han}/u;

type Search = (query: string) => readonly Row[] | Promise<readonly Row[]>;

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

  async function find(query: string, reader: string): Promise<readonly Row[]> {
    const reading = read.get(reader) ?? readMeanings(words, language, reader);
    read.set(reader, reading);
    const [found, texts] = await Promise.all([search(query), reading]);
    const sought = forgiving(query);
    const having = (...parts: string[]) =>
      words.filter((_, place) => parts.some((part) => texts[place]?.includes(part)));
    const meaning = having(`\n${sought}\n`);
    const beginning = having(`\n${sought}`, ` ${sought}`);
    const isWord = (row: Row) =>
      textOf(row, language, 'word').toLowerCase() === query.toLowerCase();
    // Chinese is found as it stands in the words themselves.
    const first = HAN.test(query) ? found : found.filter(isWord);
    return [...new Set([...first, ...meaning, ...found, ...beginning])];
  }

  return (typed) => {
    const query = typed.trim();
    const reader = getCurrentLanguage();
    return query && reader !== CHINESE ? find(query, reader) : search(typed);
  };
}
