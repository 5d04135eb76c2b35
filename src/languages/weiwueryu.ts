import { firstText } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const weiwueryu: StudyLanguage = {
  code: 'weiwueryu',
  appLanguage: 'ug',
  source: STORE.weiwueryu.words,
  course: STORE.weiwueryu.levels,
  maxWords: 200,
  fields: {
    word: ['uyghur', 'word'],
    reading: ['latin', 'pinyin'],
    meaning: ['chinese', 'meaning'],
  },
  card: { word: ['word'], meaningLength: 30 },
  forms: () => import('./forms/weiwueryu'),
  font: 'Naskh',
  direction: 'rtl',
  emblem: 'weiwuer',
  routes: { characters: '/pages/character/uighur' },
  dictionary: {
    search: rankedBy(firstText, 'word', 'meaning', 'reading'),
    source: STORE.weiwueryu.dictionary,
    lines: ['reading', { field: 'meaning', always: true }],
    setsLanguage: true,
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'latinTranscription', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
};
