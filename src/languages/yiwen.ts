import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const yiwen: StudyLanguage = {
  code: 'yiwen',
  source: '嶷文-宁远平话/宁远平话词典单词卡片/yiwen.csv',
  byLine: true,
  columns: ['word', 'dialect', 'phonetic', 'mandarin', 'usage', 'english'],
  course: '嶷文-宁远平话/关卡题型目录/ningyuan_data.json',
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
