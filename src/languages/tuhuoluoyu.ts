import { alike } from './dictionary';
import type { StudyLanguage } from './types';

export const tuhuoluoyu: StudyLanguage = {
  code: 'tuhuoluoyu',
  source: '吐火罗语-吐火罗族/词汇/tuhuoluoyu.csv',
  fields: { meaning: ['definition', 'meaning'] },
  card: { reading: false, meaningLength: 30 },
  dictionary: {
    search: alike('word', 'meaning'),
    welcome: true,
    lines: [{ field: 'meaning', always: true }, 'grammar'],
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'definition', field: 'meaning' },
      { label: 'grammar', field: 'grammar' },
    ],
  },
};
