import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const jingpoyu: StudyLanguage = {
  code: 'jingpoyu',
  source: '景颇族景颇语/词汇/jingpoyu.json',
  fields: { word: ['word', '词头'], meaning: ['meaning', 'definition', '释义'] },
  card: { reading: false },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'meaning'),
    placeholder: 'searchPlaceholderJingpo',
  },
  detail: { sections: [{ label: 'definition', field: 'meaning' }] },
};
