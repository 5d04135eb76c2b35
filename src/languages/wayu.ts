import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const wayu: StudyLanguage = {
  code: 'wayu',
  source: STORE.wayu.words,
  byLine: true,
  fields: { word: ['word', 'wa_word'], meaning: ['meaning', 'chinese_meaning'] },
  card: {
    word: ['wa_word', 'word'],
    reading: false,
    meaning: ['chinese_meaning', 'meaning'],
    meaningLength: 30,
  },
  routes: { dictionary: '/pages/dict/wayu' },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'meaning'),
    source: STORE.wayu.dictionary,
    copyKey: 'wayu_dict_cache',
    lines: ['meaning'],
  },
  detail: { sections: [{ label: 'chineseDefinition', field: 'meaning' }] },
};
