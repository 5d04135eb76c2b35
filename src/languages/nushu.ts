import { tiers } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const nushu: StudyLanguage = {
  code: 'nushu',
  source: STORE.nushu.words,
  course: STORE.nushu.levels,
  severalCharacters: true,
  fields: {
    word: ['word', 'wordData', 'nushu'],
    meaning: ['mandarin', 'dialect', 'meaning', 'definition'],
    mandarin: ['mandarin', 'meaning', 'definition'],
    inEnglish: ['en', 'english'],
  },
  readings: ['reading', 'sign_reading'],
  card: {
    reading: [['phonetic', 'sign_reading']],
    meaning: ['dialect', 'mandarin', 'meaning'],
    translated: true,
  },
  font: 'Nushu',
  emblem: 'nvshu',
  keyboard: true,
  dialectReadings: true,
  routes: { translate: '/pages/translate/index' },
  dictionary: {
    search: tiers(['word'], ['reading', 'sign_reading', 'meaning', 'inEnglish']),
    lines: ['reading', { field: 'sign_reading', label: 'signReading' }, 'meaning'],
    unmarked: true,
    keyboard: true,
    failure: 'readDataFailed',
    copyKey: 'lang_registry_dict_nushu',
    handOver: 'word_detail_nushu',
  },
  detail: {
    sections: [
      { label: 'romanization', field: 'reading' },
      { label: 'signReading', field: 'sign_reading' },
      { label: 'dialectExpression', field: 'dialect', chinese: true },
      { label: 'mandarinExpression', field: 'mandarin', chinese: true },
      'translation',
      { label: 'usageNote', field: 'usage', chinese: true },
    ],
  },
};
