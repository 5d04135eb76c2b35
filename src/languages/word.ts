import { first, firstValue, isRecord, type Names, type Row } from '@/text/record';
import type { StudyLanguage } from './types';

/** A word as cards, lists and word screens know it, whatever its vocabulary calls the columns. */
export interface WordRecord extends Row {
  word: string;
  pinyin: string;
  phonetic: string;
  meaning: string;
  /** The row that the word was made from. */
  fullData: Row;
}

const COLUMNS: Readonly<Record<string, Names>> = {
  word: ['word'],
  reading: ['phonetic', 'pinyin'],
  meaning: ['meaning', 'definition'],
  inEnglish: ['en', 'english_meaning', 'definition_eng', 'definition_en', 'senses.eng'],
  wordClass: ['pos', 'part_of_speech', 'partOfSpeech', '词性', 'pos_zh', 'senses.pos'],
};

/** The fields in which vocabularies explain their words in Chinese. */
const IN_CHINESE = new Set([
  'meaning',
  'senses',
  'definitions',
  'about',
  'mandarin',
  'hanzi',
  'mandarin_equiv',
  'chinese',
  'chinese_meaning',
  'dialect_note',
  'definition_zh',
  'definition_yue',
]);

export const explainsInChinese = (field: string): boolean => IN_CHINESE.has(field);

/** The usual columns of a field, for languages that have no names of their own for it. */
export const ownColumns = (field: string): Names => COLUMNS[field] ?? [field];

/** The columns that hold a field of a language's words. */
export const columnsOf = ({ fields }: StudyLanguage, field: string): Names =>
  fields?.[field] ?? ownColumns(field);

/**
 * A row with all fields that its language works out. Hand-overs, and some files, wrap the row in a
 * record: that record's own fields fill what the row lacks.
 */
export function rowOf(language: StudyLanguage, record: Row): Row {
  if (!isRecord(record.fullData)) {
    return language.derive ? { ...record, ...language.derive(record) } : record;
  }
  const word = toWord(language, record.fullData);
  const isTold = (name: string) =>
    word[name] ||
    word.fullData[name] ||
    Object.entries(language.fields ?? {}).some(
      ([field, names]) => names.includes(name) && word[field],
    );
  const further = Object.entries(record).filter(([name]) => !isTold(name));
  return rowOf(language, { ...word.fullData, ...Object.fromEntries(further) });
}

/** Makes a word from a row of its language's vocabulary. Some files wrap a row in a list. */
export function toWord(language: StudyLanguage, source: Row | readonly Row[]): WordRecord {
  const fullData = rowOf(language, (Array.isArray(source) ? source[0] : source) ?? {});
  const text = (field: string) => first(fullData, columnsOf(language, field));
  const phonetic = text('reading');
  return {
    ...fullData,
    ...Object.fromEntries(
      Object.entries(language.fields ?? {}).map(([field, names]) => [
        field,
        firstValue(fullData, names) ?? '',
      ]),
    ),
    word: text('word'),
    pinyin: phonetic,
    phonetic,
    meaning: text('meaning'),
    fullData,
  };
}

/** The text of a field in a row of the language's vocabulary. */
export const textOf = (row: Row, language: StudyLanguage, field: string): string =>
  first(row, columnsOf(language, field));
