import type { StudyLanguage } from './types';

export const yiwen: StudyLanguage = {
  code: 'yiwen',
  source: '嶷文-宁远平话/宁远平话词典单词卡片/yiwen.csv',
  fields: {
    word: ['word', '词条'],
    reading: ['phonetic', '拼音'],
    meaning: ['mandarin', 'chinese'],
  },
  font: 'Yiwen',
  keyboard: true,
  kangxi: true,
};
