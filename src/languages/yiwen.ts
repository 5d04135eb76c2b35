import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const yiwen: StudyLanguage = {
  code: 'yiwen',
  source: '嶷文-宁远平话/宁远平话词典单词卡片/yiwen.csv',
  course: '嶷文-宁远平话/关卡题型目录/ningyuan_data.json',
  fields: {
    word: ['word', '词条'],
    reading: ['phonetic', '拼音'],
    meaning: ['mandarin', 'chinese'],
    inEnglish: ['english'],
  },
  font: 'Yiwen',
  keyboard: true,
  kangxi: true,
  dictionary: {
    search: rankedBy(anywhere, 'word', 'reading', 'meaning'),
    lines: ['reading', { field: 'meaning', always: true }],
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
