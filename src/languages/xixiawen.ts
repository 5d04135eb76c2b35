import { first, type Names } from '@/text/record';
import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

const CHARACTER: Names = ['char', 'xixia', 'word'];

/** The code of a character in Unicode, such as "U+17000". */
const codeOf = (character: string): string =>
  character && `U+${character.codePointAt(0)?.toString(16).toUpperCase()}`;

export const xixiawen: StudyLanguage = {
  code: 'xixiawen',
  source: STORE.xixiawen.words,
  course: STORE.xixiawen.levels,
  fields: {
    word: CHARACTER,
    reading: ['syllable', 'phonetic'],
    meaning: ['chinese_meaning', 'meaning', 'english_meaning', 'english'],
    chinese_meaning: ['chinese_meaning', 'meaning'],
    inEnglish: ['english_meaning', 'english'],
    pos: ['level'],
  },
  derive: (row) => ({ unicode: first(row, ['unicode']) || codeOf(first(row, CHARACTER)) }),
  card: { meaningLength: 30 },
  font: 'Xixiawen',
  keyboard: true,
  dictionary: {
    search: rankedBy(anywhere, 'word', 'reading', 'chinese_meaning', 'inEnglish'),
    lines: [
      { field: 'reading', label: 'syllableLabel' },
      'chinese_meaning',
      { field: 'inEnglish', senses: true },
      'structure',
      { field: 'code', label: 'glyphCodeLabel' },
      { field: 'unicode', label: 'unicodeLabel' },
    ],
    keyboard: true,
  },
  detail: {
    sections: [
      { label: 'phonetic', field: 'reading' },
      { label: 'chineseDefinition', field: 'chinese_meaning' },
      { label: 'englishDefinition', field: 'inEnglish', senses: true },
      { label: 'glyphStructure', field: 'structure' },
      { label: 'glyphCode', field: 'code' },
    ],
  },
};
