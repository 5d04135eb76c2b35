import type { StudyLanguage } from './types';

export const chaozhouhua: StudyLanguage = {
  code: 'chaozhouhua',
  source: 'cloud',
  byLine: 'mostly',
  fields: {
    word: ['word', '潮语', 'chaozhou', 'dialect'],
    reading: ['pinyin', '潮州拼音', 'phonetic'],
    meaning: ['meaning', 'definition', '普通话', 'mandarin'],
    wordClass: ['part_of_speech', '词条标签', 'pos'],
  },
  card: { reading: [['phonetic', 'pinyin']] },
  font: 'HanziDaQuan',
  dialectReadings: true,
  kangxi: true,
  dictionary: {
    lines: [{ field: 'reading', label: 'teochewPinyinShort' }, 'meaning'],
    badge: 'wordClass',
    unmarked: true,
    handOver: 'chaozhouhuaWordDetail',
  },
  detail: {
    fields: {
      dialect: ['潮语'],
      reading: ['潮州拼音', 'phonetic'],
      meaning: ['普通话', 'mandarin'],
    },
    sections: [
      { label: 'teochew', field: 'dialect' },
      { label: 'teochewPinyin', field: 'reading', always: true },
      { label: 'mandarin', field: 'meaning', always: true },
    ],
  },
};
