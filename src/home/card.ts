import type { StudyLanguage } from '@/languages';
import { first, type Names, type Row } from '@/text/record';
import { readsChinese } from '@/i18n/translation';

export interface Card {
  word: string;
  reading: string;
  /** Lines of their own under the reading. */
  more: string[];
  badge: string;
  /** Empty: the vocabulary has none. */
  meaning: string;
}

const WORD: Names = ['word'];
const READING: readonly Names[] = [['pinyin', 'phonetic']];
const MEANING: Names = ['meaning', 'definition'];
const MEANING_LENGTH = 25;

/** Cuts between whole characters: rare ones take two places in a string. */
export function truncate(text: string, length: number): string {
  const characters = Array.from(text);
  return characters.length > length ? `${characters.slice(0, length).join('')}...` : text;
}

/** What a flash card shows of a word to somebody who reads `interfaceLanguage`. */
export function cardOf(record: Row, { card = {} }: StudyLanguage, interfaceLanguage: string): Card {
  const { word = WORD, reading = READING, more = [], badge = [], meaning = MEANING } = card;
  const translated = card.translated && !readsChinese(interfaceLanguage);
  const meaningText = first(record, translated ? [interfaceLanguage, 'en'] : meaning);
  const whole = card.translated || card.vertical;
  const headword = first(record, word);
  const texts = (lines: readonly Names[]) =>
    lines.map((names) => first(record, names)).filter((text) => text && text !== headword);
  return {
    word: headword,
    reading: texts(reading || []).join(' / '),
    more: texts(more),
    badge: first(record, badge),
    meaning: whole ? meaningText : truncate(meaningText, card.meaningLength ?? MEANING_LENGTH),
  };
}
