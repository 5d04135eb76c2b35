import { anywhere } from '@/text/rules';
import { pieces } from '@/text/record';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const dongbumiaoyu: StudyLanguage = {
  code: 'dongbumiaoyu',
  source: '苗语-苗族/东部苗语/词汇词典/dongbumiaoyu.csv',
  fields: { word: ['word', 'character', '词头'], meaning: ['definition', 'meaning'] },
  derive: (row) => ({ examples: pieces(row.examples, '|') }),
  card: { reading: false, meaningLength: 20 },
  emblem: 'miaoyu',
  routes: { dictionary: '/pages/dict/miaoyuvue' },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'meaning', 'examples'),
    lines: ['meaning', { field: 'examples', most: 2 }],
  },
  detail: {
    fields: { meaning: ['meaning'] },
    sections: [
      { label: 'chineseDefinition', field: 'meaning' },
      { label: 'examples', field: 'examples', list: { cutAt: '|' } },
    ],
  },
};
