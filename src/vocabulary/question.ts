import { getCurrentLanguage } from '@/i18n';
import { readsChinese } from '@/i18n/translation';
import type { StudyLanguage } from '@/languages';
import { lettersOf } from '@/text/plain';
import { readQuery } from '@/text/search';
import { withoutRemarks } from '@/text/senses';
import { speller, withMarks, withoutParticle } from './searchedTexts';

const HAN = /\p{Script=Han}/u;

/** What somebody typed, as a search by meaning reads it. */
export interface Question {
  query: string;
  /** The interface language in which meanings are looked for. */
  reader: string;
  /** Unifies spellings, as in all texts that are searched. */
  spell: (text: string) => string;
  /** Without particles and remarks, as it was written. */
  written: string;
  /** The same in lower case. */
  typed: string;
  /** The same in plain form, and its letters alone. */
  sought: string;
  letters: string;
  /** What was typed itself, in lower case, and in plain form: the name of a word may begin with "to". */
  itself: string;
  name: string;
  /** It was typed with marks, or in letters that few keyboards have. */
  hasMarks: boolean;
  /** It is written in Chinese characters. */
  isHan: boolean;
  /** Letters that may be pinyin: a reader of Chinese typed them. */
  isPinyin: boolean;
  /** Chinese characters of somebody who reads Chinese. */
  isChinese: boolean;
  /** Meanings may differ from it in their marks alone: English words have none. */
  canDiffer: boolean;
}

export function readQuestion(query: string, reader: string, language: StudyLanguage): Question {
  const spell = speller(language, reader);
  const { typed: written, sought } = readQuery(
    spell(withoutParticle(withoutRemarks(query) || query)),
  );
  const typed = withMarks(written);
  const hasMarks = typed !== sought;
  const isHan = HAN.test(query);
  const isPinyin = readsChinese(getCurrentLanguage()) && !isHan;
  return {
    ...{ query, reader, spell, written, typed, sought, hasMarks, isHan, isPinyin },
    letters: lettersOf(sought),
    itself: readQuery(query).typed,
    name: readQuery(spell(query)).sought,
    isChinese: isHan && readsChinese(reader),
    canDiffer: !isHan && !isPinyin && (hasMarks || reader !== 'en'),
  };
}
