import { alike, alsoIn } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const tuyu: StudyLanguage = {
  code: 'tuyu',
  source: STORE.tuyu.words,
  course: STORE.tuyu.levels,
  fields: {
    word: ['word', '词条'],
    reading: ['pronunciation', 'phonetic'],
    meaning: ['definition', '释义', 'meaning'],
  },
  forms: () => import('./forms/tuyu'),
  card: { reading: false, meaningLength: 30 },
  dictionary: {
    search: alsoIn(alike('word', 'meaning'), 'reading'),
    welcome: 'dictionaryWelcomeTip',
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
