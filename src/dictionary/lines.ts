import { $t, getCurrentLanguage } from '@/i18n';
import { meaningLabel, readsChinese } from '@/i18n/translation';
import type { StudyLanguage } from '@/languages';
import { dictionaryOf, type DictionaryLine, type DictionaryPart } from '@/languages/dictionary';
import { columnsOf, explainsInChinese, textOf } from '@/languages/word';
import { firstValue, type Row } from '@/text/record';
import { numberedSenses, sensesInLine, sensesOf } from '@/text/senses';
import { CHINESE, translateField } from '@/vocabulary/meanings';
import { partOfSpeech } from '@/vocabulary/partOfSpeech';

export interface ShownLine {
  field: string;
  /** The label before the text, or "". */
  label: string;
  text: string;
  /** Whether this is what the word means: it stands out from the other lines. */
  isMeaning: boolean;
  /** An example or a further explanation, behind the place of the meaning. */
  isFurther: boolean;
  /** The first texts of a list, then how many more it has, each on a line of its own. */
  list?: readonly string[];
}

function listOf(value: unknown, most: number): readonly string[] {
  const texts = Array.isArray(value) ? value.map(String) : [];
  const count = texts.length - most;
  return [...texts.slice(0, most), ...(count > 0 ? [$t('furtherExamples', { count })] : [])];
}

/** The lines below the headword in a row of the dictionary, in the reader's language. */
export function shownLines(word: Row, language: StudyLanguage, part?: DictionaryPart): ShownLine[] {
  const reader = getCurrentLanguage();
  const headword = textOf(word, language, 'word');

  /**
   * A line of the row. Readers without Chinese get a translation; if it is in English the label
   * says so.
   */
  function lineOf(line: string | DictionaryLine) {
    const settings = typeof line === 'string' ? { field: line } : line;
    const { field, label = '', always, senses, most } = settings;
    const own = textOf(word, language, field);
    const explains = explainsInChinese(field);
    const told = explains
      ? translateField(word, language, own, reader)
      : { text: own, language: CHINESE };
    const isTold = !readsChinese(told.language);
    /** The text with its senses always separated alike, so that repeated ones are found. */
    const says = sensesOf(told.text).join('; ');
    if (!isTold) {
      const write = senses ? numberedSenses : explains ? sensesInLine : String;
      const text = partOfSpeech(write(told.text));
      const list = most ? listOf(firstValue(word, columnsOf(language, field)), most) : undefined;
      return { field, always, label: label && $t(label), text, says, explains, isTold, list };
    }
    const isNamed = told.language !== reader || language.card?.translated;
    const name = isNamed ? meaningLabel(told.language) : '';
    return { field, always, label: name, text: told.text, says, explains, isTold };
  }

  const all = (part?.lines ?? dictionaryOf(language).lines).map(lineOf);
  const explaining = all.filter(({ explains }) => explains);
  const meaning = explaining.find(({ says }) => says) ?? explaining[0];
  const shown = all.filter(({ text, says, always, explains, isTold }, place) => {
    // A meaning that stands in several fields shows once.
    const isRepeated = all
      .slice(0, place)
      .some((line) => line.explains && (line.isTold || isTold) && line.says === says);
    // A dialect's word may mean just what its characters say, or something else: the reader is told.
    return (text && (explains || text !== headword) && !isRepeated) || always;
  });
  return shown.map((line) => {
    const isMeaning = line.explains && line.says === meaning?.says;
    const isBehind = meaning !== undefined && all.indexOf(line) > all.indexOf(meaning);
    return { ...line, isMeaning, isFurther: isBehind && !isMeaning };
  });
}

/** Leaves out rows that look like one before: two meanings of a word may be told alike. */
export function eachOnce(words: readonly Row[], language: StudyLanguage, part?: DictionaryPart) {
  // Glyphs of one sound differ in their pictures.
  if (part?.picture) return words;
  const { badge = '' } = dictionaryOf(language);
  const says = (word: Row) =>
    JSON.stringify([
      textOf(word, language, badge),
      ...shownLines(word, language, part).map(({ text, list }) => list ?? text),
    ]);
  const known = new Map<string, Row[]>();
  return words.filter((word) => {
    const headword = textOf(word, language, 'word');
    const others = known.get(headword) ?? [];
    known.set(headword, [...others, word]);
    return !others.some((other) => says(other) === says(word));
  });
}
