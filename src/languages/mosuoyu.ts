import { pieces } from '@/text/record';
import type { StudyLanguage } from './types';

export const mosuoyu: StudyLanguage = {
  code: 'mosuoyu',
  source: '摩梭语-摩梭族/词汇/mosuoyu.csv',
  fields: { reading: ['source', 'phonetic'], meaning: ['dialect_note', 'definition'] },
  derive: (row) => ({ examples: pieces(row.examples, '|') }),
  card: { meaningLength: 30 },
};
