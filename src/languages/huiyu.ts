import { alike, alsoIn } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const huiyu: StudyLanguage = {
  code: 'huiyu',
  source: STORE.huiyu.words,
  course: STORE.huiyu.levels,
  sampled: true,
  maxWords: 300,
  fields: {
    word: ['word', '词条'],
    reading: ['xiaojing'],
    meaning: ['meaning', '释义'],
    example: ['example', 'examples'],
  },
  forms: () => import('./forms/huiyu'),
  card: { meaningLength: 30 },
  routes: {
    dictionary: '/pages/dict/huiyu',
    characters: '/pages/memo/xiaoerjing',
    convert: '/pages/memo/xiaoerjing-converter',
  },
  dictionary: {
    search: alsoIn(alike('word', 'meaning'), 'reading', 'example'),
    welcome: 'dictionaryWelcomeTip',
    lines: [
      { field: 'reading', label: 'xiaoerjingLabel' },
      'meaning',
      { field: 'example', label: 'exampleLabel' },
    ],
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'xiaoerjingLabel', field: 'xiaojing' },
      { label: 'basicDefinition', field: 'meaning' },
      { label: 'examples', field: 'example' },
    ],
  },
};
