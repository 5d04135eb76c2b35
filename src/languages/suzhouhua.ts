import { first } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';
import type { StudyLanguage } from './types';

const CLIPS = '苏州话吴语汉族/单字音频映射/音频';

export const suzhouhua: StudyLanguage = {
  code: 'suzhouhua',
  source: 'cloud',
  byLine: 'mostly',
  fields: {
    word: ['word', '词头', 'character', 'suzhou'],
    reading: ['pinyin', '音节', 'phonetic'],
    meaning: ['meaning', 'definition', '释义文本', '释义'],
  },
  card: { reading: [['phonetic', 'pinyin']] },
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
    fields: { word: ['词头'], reading: ['音节'], meaning: ['释义文本', '释义'] },
    sections: [
      { label: 'phonetic', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
  voice: {
    clips: (row) =>
      first(row, ['音节', 'pinyin', 'phonetic'])
        .split(/[\s,，、]+/)
        .filter(Boolean)
        .map((syllable) => [getCdnUrl(`${CLIPS}/_${syllable.replace(/^_/, '')}.wav`)]),
    rate: 1.5,
  },
};
