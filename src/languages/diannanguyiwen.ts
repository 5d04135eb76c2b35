import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const diannanguyiwen: StudyLanguage = {
  code: 'diannanguyiwen',
  source: STORE.diannanguyiwen.words,
  byLine: true,
  fields: {
    word: ['word', 'wordData', '彝文', 'yiwen'],
    reading: ['phonetic', '拼音', 'pinyin'],
    meaning: ['mandarin', 'chinese', '汉字', 'hanzi', 'meaning', '释义', 'definition'],
    explanation: ['meaning', '释义', 'definition'],
  },
  font: 'Diannanguyiwen',
  emblem: 'diannanyiwen',
  dictionary: {
    search: rankedBy(anywhere, 'word', 'reading', 'meaning', 'explanation'),
    lines: ['reading', { field: 'meaning', always: true }],
    unmarked: true,
  },
  detail: {
    syllables: 'reading',
    sections: [
      { label: 'phonetic', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
};
