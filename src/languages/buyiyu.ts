import { unpacked } from '@/text/record';
import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const buyiyu: StudyLanguage = {
  code: 'buyiyu',
  source: STORE.buyiyu.words,
  course: STORE.buyiyu.levels,
  fields: { meaning: ['definitions', 'definition', 'meaning'] },
  derive: (row) => ({ definitions: unpacked(row.definitions) }),
  card: { reading: false },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'meaning'),
    lines: [{ field: 'meaning', always: true }],
    unmarked: true,
  },
  detail: { sections: [{ label: 'definition', field: 'meaning' }] },
};
