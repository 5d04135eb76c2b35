import type { StudyLanguage } from './types';

export const chaoxianyu: StudyLanguage = {
  code: 'chaoxianyu',
  source: '朝鲜语-朝鲜族/词汇/chaoxianyu.csv',
  fields: { meaning: ['meaning', 'definition_zh'] },
  card: { reading: false, more: [['chinese_title']], meaningLength: 30 },
  routes: {
    ownTranslate: { route: '/pages/memo/hanyuyangwen-converter', textKey: 'hanyuyangwenConverter' },
  },
};
