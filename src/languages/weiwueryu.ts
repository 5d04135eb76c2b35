import { firstText } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const weiwueryu: StudyLanguage = {
  code: 'weiwueryu',
  appLanguage: 'ug',
  source: '维吾尔语-维吾尔族/词汇/weiwueryu.csv',
  course: '维吾尔语-维吾尔族/关卡目录/weiwueryu_data.json',
  maxWords: 200,
  fields: {
    word: ['uyghur', 'word'],
    reading: ['latin', 'pinyin'],
    meaning: ['chinese', 'meaning'],
  },
  card: { word: ['word'], meaningLength: 30 },
  forms: () => import('./forms/weiwueryu'),
  font: 'Naskh',
  direction: 'rtl',
  emblem: 'weiwuer',
  routes: { characters: '/pages/character/uighur' },
  dictionary: {
    search: rankedBy(firstText, 'word', 'meaning', 'reading'),
    source: '维吾尔语-维吾尔族/词汇/weiwueryu.json',
    lines: ['reading', { field: 'meaning', always: true }],
    setsLanguage: true,
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'latinTranscription', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
};
