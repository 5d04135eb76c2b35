import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

const CHINESE = ['definition_zh', '释义_中文', '释义', 'chinese', '汉字', 'hanzi', 'meaning'];

export const dailu: StudyLanguage = {
  code: 'dailu',
  source: STORE.dailu.words,
  course: STORE.dailu.levels,
  fields: {
    word: ['词条', 'word', 'dailu', '傣泐文'],
    reading: ['pronunciation', '音标', 'phonetic', '拼音', 'pinyin'],
    meaning: [...CHINESE, 'definition'],
    chinese: CHINESE,
    inEnglish: ['definition'],
  },
  card: { word: ['word'] },
  font: 'Tailue',
  keyboard: true,
  routes: { characters: '/pages/character/dailu' },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'reading', 'meaning', 'inEnglish', 'wordClass'),
    source: STORE.dailu.dictionary,
    lines: ['reading', { field: 'meaning', always: true }],
    unmarked: true,
  },
  detail: {
    fields: { word: ['word'] },
    badge: 'wordClass',
    sections: [
      { label: 'phonetic', field: 'reading' },
      { label: 'chineseDefinition', field: 'chinese' },
      { label: 'englishDefinition', field: 'inEnglish' },
    ],
  },
};
