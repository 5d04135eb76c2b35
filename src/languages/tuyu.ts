import { alike } from './dictionary';
import type { StudyLanguage } from './types';

export const tuyu: StudyLanguage = {
  code: 'tuyu',
  source: '土族-土语/词条词汇/tuyu.csv',
  course: '土族-土语/关卡目录/tuyu_data.json',
  fields: { meaning: ['definition', '释义'] },
  card: { reading: false, meaningLength: 30 },
  dictionary: {
    search: alike('word', 'meaning'),
    welcome: true,
    lines: ['reading', 'pos', { field: 'meaning', always: true }],
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'soundLabel', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
};
