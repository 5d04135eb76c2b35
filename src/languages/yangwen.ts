import type { StudyLanguage } from './types';

export const yangwen: StudyLanguage = {
  code: 'yangwen',
  source: '喜羊羊与灰太狼文字/词典文件/yangwen.csv',
  card: { reading: false, more: [['角色名称']], meaningLength: 30 },
  firstWord: '喜羊羊',
  font: 'Yangwen',
  keyboard: true,
  routes: { dictionary: '/pages/dict/yangwen', characters: '/pages/memo/yangwen-char' },
};
