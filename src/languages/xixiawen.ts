import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const xixiawen: StudyLanguage = {
  code: 'xixiawen',
  source: '西夏文/输入法映射/xixiawen.csv',
  course: '西夏文/关卡目录/xixiawen_data.json',
  fields: {
    word: ['char', 'xixia', 'word'],
    reading: ['syllable', 'phonetic'],
    meaning: ['chinese_meaning', 'meaning', 'english_meaning', 'english'],
    chinese_meaning: ['chinese_meaning', 'meaning'],
    inEnglish: ['english_meaning', 'english'],
    pos: ['level'],
  },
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
