import { anywhere } from '@/text/rules';
import { pieces } from '@/text/record';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const mosuoyu: StudyLanguage = {
  code: 'mosuoyu',
  source: '摩梭语-摩梭族/词汇/mosuoyu.csv',
  course: '摩梭语-摩梭族/关卡目录/mosuoyu_data.json',
  fields: {
    reading: ['source', 'phonetic'],
    meaning: ['dialect_note', 'definition'],
    inEnglish: ['definition'],
  },
  derive: (row) => ({ examples: pieces(row.examples, '|') }),
  card: { meaningLength: 30 },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'meaning', 'definition', 'reading', 'pos', 'examples'),
    lines: ['dialect_note', 'definition', { field: 'examples', most: 2 }],
    badge: 'pos',
    unmarkedBadge: true,
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'romanization', field: 'reading' },
      { label: 'chineseDefinition', field: 'dialect_note' },
      { label: 'englishDefinition', field: 'definition' },
      { label: 'examples', field: 'examples', list: { cutAt: '|' } },
    ],
  },
};
