import { $t, getCurrentLanguage } from '@/i18n';
import { meaningLabel, readsChinese } from '@/i18n/translation';
import type { StudyLanguage } from '@/languages';
import { dictionaryOf, type DictionaryLine, type DictionaryPart } from '@/languages/dictionary';
import { explainsInChinese, textOf } from '@/languages/word';
import type { Row } from '@/text/record';
import { numberedSenses } from '@/text/senses';
import { CHINESE, tellOf } from '@/vocabulary/meanings';
import { partOfSpeech } from '@/vocabulary/partOfSpeech';

export interface ShownLine {
  field: string;
  /** What stands before the text, or "". */
  label: string;
  text: string;
}

/** What a word's row in a dictionary shows under the headword, in the reader's language. */
export function shownLines(word: Row, language: StudyLanguage, part?: DictionaryPart): ShownLine[] {
  const reader = getCurrentLanguage();
  const headword = textOf(word, language, 'word');

  /** Whoever reads no Chinese gets what it means, if need be in English, which is said then. */
  function lineOf(line: string | DictionaryLine) {
    const { field, label = '', always, senses } = typeof line === 'string' ? { field: line } : line;
    const own = textOf(word, language, field);
    const told = explainsInChinese(field)
      ? tellOf(word, language, own, reader)
      : { text: own, language: CHINESE };
    const isTold = told.language !== CHINESE;
    if (!isTold) {
      const text = partOfSpeech(senses ? numberedSenses(own) : own);
      return { field, always, label: label && $t(label), text, isTold };
    }
    const isNamed =
      told.language !== reader || (language.card?.translated && !readsChinese(reader));
    const name = isNamed ? $t(meaningLabel(told.language)) : '';
    return { field, always, label: name, text: told.text, isTold };
  }

  const all = (part?.lines ?? dictionaryOf(language).lines).map(lineOf);
  return all.filter(({ text, always, isTold }, place) => {
    // What a word means is said once, in whatever fields it stands.
    const isRepeated = all
      .slice(0, place)
      .some((line) => (line.isTold || isTold) && line.text === text);
    return (text && text !== headword && !isRepeated) || always;
  });
}
