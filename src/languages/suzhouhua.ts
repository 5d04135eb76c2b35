import { first } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';
import type { StudyLanguage } from './types';

const CLIPS = '苏州话吴语汉族/单字音频映射/音频';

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
  detail: {
    sections: [
      { label: 'phonetic', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
  voice: {
    clips: (row) =>
      first(row, ['phonetic', 'pinyin', '音节'])
        .split(/\s+/)
        .filter(Boolean)
        .map((syllable) => [getCdnUrl(`${CLIPS}/_${syllable.replace(/^_/, '')}.wav`)]),
    rate: 1.5,
  },
};
