import { everyCharacter } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const elunchunyu: StudyLanguage = {
  code: 'elunchunyu',
  source: STORE.elunchunyu.words,
  fields: { meaning: ['def', 'meaning'] },
  forms: () => import('./forms/tungusic'),
  card: { meaningLength: 30 },
  routes: { dictionary: '/pages/dict/elunchunyu' },
  dictionary: {
    search: rankedBy(everyCharacter, 'word', 'meaning', 'pos'),
    lines: ['meaning'],
    badge: 'pos',
  },
  detail: {
    fields: { meaning: ['meaning'] },
    badge: 'pos',
    sections: [
      { label: 'basicDefinition', field: 'meaning' },
      { label: 'examples', field: 'examples' },
    ],
  },
};
