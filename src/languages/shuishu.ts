import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const shuishu: StudyLanguage = {
  code: 'shuishu',
  source: STORE.shuishu.words,
  course: STORE.shuishu.levels,
  fields: {
    word: ['shuiwen', 'shui', '水书', 'word'],
    reading: ['yinjie', 'pinyin', '拼音', '音标', 'phonetic'],
    meaning: ['shiyi', 'meaning', '含义', 'definition', 'translation'],
    hanzi: ['hanzi', '汉字', 'chinese'],
  },
  font: 'Shuishu',
  emblem: 'shui',
  routes: { characters: '/pages/memo/shuishu' },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'hanzi', 'reading', 'meaning'),
    lines: [
      { field: 'reading', label: 'syllableLabel' },
      { field: 'meaning', label: 'definitionLabel' },
    ],
    badge: 'hanzi',
    heading: 'entriesInAll',
    setsLanguage: true,
  },
  detail: {
    badge: 'hanzi',
    sections: [
      { label: 'syllable', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
};
