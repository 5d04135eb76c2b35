import type { StudyLanguage } from './types';

export const naxi: StudyLanguage = {
  code: 'naxi',
  source: '东巴文_纳西族语言/东巴文字典/naxi.csv',
  sampled: true,
  maxWords: 300,
  fields: { word: ['character'], reading: ['name'], meaning: ['chinese_meaning'] },
  font: 'NAXI',
  keyboard: true,
  routes: { dictionary: '/pages/dict/dongba', characters: '/pages/memo/dongba' },
};
