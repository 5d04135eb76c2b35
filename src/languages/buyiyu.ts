import { unpacked } from '@/text/record';
import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const buyiyu: StudyLanguage = {
  code: 'buyiyu',
  source: '布依语_布依族/布依语单词/buyiyu.csv',
  course: '布依语_布依族/关卡目录/buyiyu_data.json',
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
