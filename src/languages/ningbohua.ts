import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const ningbohua: StudyLanguage = {
  code: 'ningbohua',
  source: STORE.ningbohua.words,
  byLine: true,
  columns: ['word', 'pronunciation', 'definition'],
  course: STORE.ningbohua.levels,
  fields: {
    word: ['word', '宁波话', 'character'],
    reading: ['pinyin', 'pronunciation', '拼音', 'phonetic'],
    meaning: ['meaning', 'definition', '釋義', '释义'],
  },
  card: { reading: [['pronunciation', 'phonetic', 'pinyin']] },
  font: 'HanziDaQuan',
  emblem: 'wuyu',
  dialectReadings: true,
  kangxi: true,
  handOver: 'ningboDetail',
  dictionary: {
    placeholder: 'searchPlaceholderNingbo',
    setsLanguage: true,
    handOver: 'ningbohuaWordDetail',
  },
  detail: {
    fields: { word: ['宁波话'], reading: ['拼音'], meaning: ['釋義', '释义'] },
    sections: [
      { label: 'romanization', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
};
