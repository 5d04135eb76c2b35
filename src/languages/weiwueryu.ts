import type { StudyLanguage } from './types';

export const weiwueryu: StudyLanguage = {
  code: 'weiwueryu',
  source: '维吾尔语-维吾尔族/词汇/weiwueryu.csv',
  maxWords: 200,
  fields: { reading: ['latin'], meaning: ['chinese'] },
  card: { meaningLength: 30 },
  font: 'Naskh',
  direction: 'rtl',
  emblem: 'weiwuer',
  routes: { characters: '/pages/character/uighur' },
};
