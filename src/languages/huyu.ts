import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const huyu: StudyLanguage = {
  code: 'huyu',
  source: STORE.huyu.words,
  byLine: true,
  fields: {
    word: ['word', 'huyu', '沪语', 'dialect', '词头'],
    reading: ['phonetic', 'pronunciation', 'pinyin', 'wupin', '拼音'],
    meaning: ['meaning', 'definition', 'chinese', '汉字', 'hanzi', '释义', 'mandarin'],
  },
  font: 'HanziDaQuan',
  emblem: 'wuyu',
  dialectReadings: true,
  kangxi: true,
  dictionary: { setsLanguage: true, handOver: 'huyuWordDetail' },
  detail: {
    fields: { meaning: ['meaning', 'mandarin', 'chinese'] },
    sections: [
      { label: 'romanization', field: 'reading' },
      { label: 'definition', field: 'meaning' },
      { label: 'posLabel', field: 'pos' },
      { label: 'exampleLabel', field: 'example' },
    ],
  },
  voice: {
    speech: { call: 'huyuTTS' },
    reads: [
      { field: 'meaning', before: '释义' },
      { field: 'example', before: '例句' },
    ],
  },
};
