import { anywhere } from '@/text/rules';
import { pieces } from '@/text/record';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const mosuoyu: StudyLanguage = {
  code: 'mosuoyu',
  source: STORE.mosuoyu.words,
  course: STORE.mosuoyu.levels,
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
