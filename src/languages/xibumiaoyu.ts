import { exactFirst } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const xibumiaoyu: StudyLanguage = {
  code: 'xibumiaoyu',
  source: '苗语-苗族/西部苗语/词汇/xibumiaoyu.csv',
  card: { reading: false, meaningLength: 20 },
  emblem: 'miaoyu',
  plainTab: true,
  routes: { dictionary: '/pages/dict/xibumiaoyu' },
  dictionary: { search: rankedBy(exactFirst, 'word', 'meaning'), lines: ['meaning'] },
  detail: { sections: [{ label: 'definition', field: 'meaning' }] },
};
