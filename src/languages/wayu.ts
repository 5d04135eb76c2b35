import type { StudyLanguage } from './types';

export const wayu: StudyLanguage = {
  code: 'wayu',
  source: '佤语-佤族/词汇/wayu.json',
  fields: { word: ['wa_word'], meaning: ['chinese_meaning'] },
  card: { reading: false, meaningLength: 30 },
  routes: { dictionary: '/pages/dict/wayu' },
};
