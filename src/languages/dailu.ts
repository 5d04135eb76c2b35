import type { StudyLanguage } from './types';

export const dailu: StudyLanguage = {
  code: 'dailu',
  source: '傣叻文_西双版纳傣语/单词卡/dailu.csv',
  fields: {
    reading: ['pronunciation'],
    meaning: ['definition_zh', 'definition'],
    partOfSpeech: ['pos'],
  },
  font: 'Tailue',
  keyboard: true,
  routes: { characters: '/pages/character/dailu' },
};
