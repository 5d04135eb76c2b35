import type { StudyLanguage } from './types';

export const chaozhouhua: StudyLanguage = {
  code: 'chaozhouhua',
  source: 'cloud',
  fields: {
    word: ['word', 'chaozhou', '潮语', 'dialect'],
    reading: ['phonetic', 'pinyin', '潮州拼音'],
    meaning: ['meaning', 'definition', '普通话', 'mandarin'],
    pos: ['pos', 'part_of_speech', '词条标签'],
  },
  font: 'HanziDaQuan',
  dialectReadings: true,
  kangxi: true,
  dictionary: {
    lines: [{ field: 'reading', label: 'teochewPinyinShort' }, 'meaning'],
    badge: 'pos',
    unmarked: true,
    handOver: 'chaozhouhuaWordDetail',
  },
  detail: {
    sections: [
      { label: 'teochewPinyin', field: 'reading', always: true },
      { label: 'mandarin', field: 'meaning', always: true },
    ],
  },
};
