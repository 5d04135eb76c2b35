import type { StudyLanguage } from './types';

export const yueyu: StudyLanguage = {
  code: 'yueyu',
  source: '粤语_汉族方言/粤语单词卡/yueyu_word.json',
  fields: { meaning: ['definition_yue', 'meaning'] },
  card: { reading: [['pinyin'], ['yueqie']], meaningLength: 20 },
  font: 'HanziDaQuan',
  dialectReadings: true,
  kangxi: true,
};
