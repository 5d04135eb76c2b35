import type { StudyLanguage } from './types';

export const xixiawen: StudyLanguage = {
  code: 'xixiawen',
  source: '西夏文/输入法映射/xixiawen.csv',
  fields: {
    word: ['char', 'xixia', 'word'],
    meaning: ['chinese_meaning', 'english_meaning'],
    pos: ['level'],
  },
  card: { meaningLength: 30 },
  font: 'Xixiawen',
  keyboard: true,
};
