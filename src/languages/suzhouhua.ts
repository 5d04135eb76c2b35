import type { StudyLanguage } from './types';

export const suzhouhua: StudyLanguage = {
  code: 'suzhouhua',
  source: 'cloud',
  fields: {
    word: ['word', 'suzhou', '词头', 'character'],
    reading: ['phonetic', 'pinyin', '音节'],
    meaning: ['meaning', 'definition', '释义文本', '释义'],
  },
  font: 'HanziDaQuan',
  emblem: 'wuyu',
  dialectReadings: true,
  kangxi: true,
  handOver: 'suDetail',
  dictionary: {
    placeholder: 'searchPlaceholderSuzhou',
    setsLanguage: true,
    handOver: 'suzhouhuaWordDetail',
  },
  detail: {},
};
