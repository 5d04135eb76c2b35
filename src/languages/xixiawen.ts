import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const xixiawen: StudyLanguage = {
  code: 'xixiawen',
  source: '西夏文/输入法映射/xixiawen.csv',
  course: '西夏文/关卡目录/xixiawen_data.json',
  fields: {
    word: ['char', 'xixia', 'word'],
    meaning: ['chinese_meaning', 'english_meaning'],
    pos: ['level'],
  },
  card: { meaningLength: 30 },
  font: 'Xixiawen',
  keyboard: true,
  dictionary: {
    search: rankedBy(anywhere, 'word', 'syllable', 'chinese_meaning', 'english_meaning'),
    lines: [
      { field: 'syllable', label: 'syllableLabel' },
      'chinese_meaning',
      { field: 'english_meaning', senses: true },
      { field: 'code', label: 'glyphCodeLabel' },
      { field: 'unicode', label: 'unicodeLabel' },
    ],
    keyboard: true,
  },
  detail: {
    sections: [
      { label: 'phonetic', field: 'syllable' },
      { label: 'chineseDefinition', field: 'chinese_meaning' },
      { label: 'englishDefinition', field: 'english_meaning', senses: true },
      { label: 'glyphStructure', field: 'structure' },
      { label: 'glyphCode', field: 'code' },
    ],
  },
};
