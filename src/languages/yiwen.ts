import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const yiwen: StudyLanguage = {
  code: 'yiwen',
  source: STORE.yiwen.words,
  byLine: true,
  columns: ['word', 'dialect', 'phonetic', 'mandarin', 'usage', 'english'],
  course: STORE.yiwen.levels,
  unitsFromWords: true,
  fields: {
    word: ['word', 'wordData', '词条', '嶷文', 'yiwen'],
    reading: ['phonetic', '拼音', 'pinyin'],
    meaning: ['mandarin', 'chinese', '汉字', 'hanzi', 'meaning', '释义', 'definition'],
    explanation: ['meaning', '释义', 'definition'],
    inEnglish: ['english'],
  },
  font: 'Yiwen',
  keyboard: true,
  kangxi: true,
  dictionary: {
    search: rankedBy(anywhere, 'word', 'reading', 'dialect', 'meaning', 'explanation'),
    lines: ['reading', 'dialect', { field: 'meaning', always: true }],
    unmarked: true,
  },
  detail: {
    sections: [
      { label: 'romanization', field: 'reading' },
      { label: 'dialectExpression', field: 'dialect' },
      { label: 'mandarinExpression', field: 'meaning' },
      { label: 'usageNote', field: 'usage' },
      { label: 'englishName', field: 'english' },
    ],
  },
};
