import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const jingpoyu: StudyLanguage = {
  code: 'jingpoyu',
  source: STORE.jingpoyu.words,
  fields: { word: ['词头', 'word', 'character'], meaning: ['释义', 'meaning', 'definition'] },
  // As Myanmar spells it: "kanu" for "ganu", "law" for "lo", "chyinghka" for "jinghka".
  byEar: { kaw: '[gk](?:aw|o)', aw: '(?:aw|o)', chy: '(?:chy|j)', ka: '[gk]a' },
  card: {
    word: ['word'],
    reading: false,
    meaning: ['meaning', 'definition'],
  },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'meaning'),
    placeholder: 'searchPlaceholderJingpo',
    setsLanguage: true,
  },
  detail: { sections: [{ label: 'definition', field: 'meaning' }] },
};
