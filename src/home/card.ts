import { readsChinese } from '@/i18n/translation';
import type { StudyLanguage } from '@/languages';
import { first, type Names, type Row } from '@/text/record';
import { partOfSpeech } from '@/vocabulary/partOfSpeech';
import { tellOf } from '@/vocabulary/meanings';

export interface Card {
  word: string;
  reading: string;
  /** Lines of their own under the reading. */
  more: string[];
  badge: string;
  /** Empty: the vocabulary has none. */
  meaning: string;
  /** It runs in columns beside the word: other letters would lie on their side. */
  isColumn: boolean;
}

const CHINESE_CHARACTERS = /^[\p{Script=Han}\p{P}\s]*$/u;
const WORD: Names = ['word'];
const READING: readonly Names[] = [['pinyin', 'phonetic']];
const MEANING: Names = ['meaning', 'definition'];
const MEANING_LENGTH = 25;
/** Letters take less room than Chinese characters. */
const LETTERS = 80;

/** Cuts between whole characters: rare ones take two places in a string. */
export function truncate(text: string, length: number): string {
  const characters = Array.from(text);
  return characters.length > length ? `${characters.slice(0, length).join('')}...` : text;
}

/** What a flash card shows of a word to somebody who reads `interfaceLanguage`. */
export function cardOf(record: Row, language: StudyLanguage, interfaceLanguage: string): Card {
  const { card = {} } = language;
  const { word = WORD, reading = READING, more = [], badge = [], meaning = MEANING } = card;
  const told = tellOf(record, language, first(record, meaning), interfaceLanguage);
  const length = readsChinese(told.language) ? (card.meaningLength ?? MEANING_LENGTH) : LETTERS;
  const isWhole = card.translated || card.vertical;
  const headword = first(record, word);
  const texts = (lines: readonly Names[]) =>
    lines.map((names) => first(record, names)).filter((text) => text && text !== headword);
  return {
    word: headword,
    reading: texts(reading || []).join(' / '),
    more: texts(more),
    badge: partOfSpeech(first(record, badge)),
    isColumn: Boolean(card.vertical) && CHINESE_CHARACTERS.test(told.text),
    meaning: isWhole ? told.text : truncate(told.text, length),
  };
}
