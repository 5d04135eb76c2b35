import { anywhere } from '@/text/rules';
import { pieces } from '@/text/record';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const dongbumiaoyu: StudyLanguage = {
  code: 'dongbumiaoyu',
  source: STORE.dongbumiaoyu.words,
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
