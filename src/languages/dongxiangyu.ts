import { alike } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const dongxiangyu: StudyLanguage = {
  code: 'dongxiangyu',
  source: STORE.dongxiangyu.words,
  course: STORE.dongxiangyu.levels,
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
