import { tiers } from './dictionary';
import type { StudyLanguage } from './types';

export const dawoer: StudyLanguage = {
  code: 'dawoer',
  source: '达斡尔族-达斡尔语/词汇/dawoer.csv',
  course: '达斡尔族-达斡尔语/关卡目录/dawoeryu_data.json',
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
