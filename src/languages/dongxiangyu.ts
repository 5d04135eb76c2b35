import { alike } from './dictionary';
import type { StudyLanguage } from './types';

export const dongxiangyu: StudyLanguage = {
  code: 'dongxiangyu',
  source: '东乡族-东乡语/词条词汇/dongxiangyu.csv',
  course: '东乡族-东乡语/关卡目录/dongxiangyu_data.json',
  fields: { word: ['word', '词条'], meaning: ['definition', '释义', 'meaning'] },
  forms: () => import('./forms/dongxiangyu'),
  card: { reading: false, meaningLength: 30 },
  dictionary: {
    search: alike('word', 'meaning'),
    welcome: 'dictionaryWelcomeTip',
    lines: [{ field: 'meaning', always: true }],
  },
  detail: { badge: 'pos', sections: [{ label: 'definition', field: 'meaning' }] },
};
