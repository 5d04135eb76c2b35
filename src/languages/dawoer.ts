import { tiers } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const dawoer: StudyLanguage = {
  code: 'dawoer',
  source: STORE.dawoer.words,
  course: STORE.dawoer.levels,
  fields: { word: ['word', '词', '词条'], meaning: ['definition', 'meaning', '释义', '意思'] },
  forms: () => import('./forms/dawoer'),
  card: { reading: false, meaningLength: 30 },
  routes: { detail: '/pages/index/wordDetail' },
  handOver: 'wordDetail',
  dictionary: {
    search: tiers(['word'], ['meaning']),
    lines: [{ field: 'meaning', always: true }],
    handOver: 'dawoerDetail',
  },
  detail: { fields: { meaning: ['释义'] }, sections: [{ label: 'definition', field: 'meaning' }] },
};
