import { unpacked } from '@/text/record';
import type { StudyLanguage } from './types';

export const dulong: StudyLanguage = {
  code: 'dulong',
  source: '独龙语-独龙族/词汇词典/dulong.csv',
  fields: {
    word: ['word', 'dialect'],
    reading: ['phonetic', 'pronunciation'],
    meaning: [
      'definition_zh',
      'meaning',
      'definition_en',
      'definitions.chinese',
      'definitions.english',
    ],
    inEnglish: ['definition_en', 'definitions.english'],
    wordClass: ['pos_zh', 'pos'],
  },
  derive: (row) => {
    const definitions = unpacked(row.definitions);
    return { definitions: Array.isArray(definitions) ? definitions : [] };
  },
  card: { meaningLength: 30 },
  dictionary: {
    copyKey: 'lang_registry_dict_dulong',
    setsLanguage: true,
    handOver: 'dulongWordDetail',
  },
  detail: {
    source: '独龙语-独龙族/词汇词典/dulongyu.json',
    fields: { definition_zh: ['definition_zh', 'meaning'] },
    badge: 'wordClass',
    sections: [
      { label: 'phonetic', field: 'reading' },
      { label: 'definition', field: 'definition_zh', senses: true },
      { label: 'englishDefinition', field: 'definition_en', senses: true },
      { label: 'examples', field: 'examples' },
      {
        label: 'definition',
        field: 'definitions',
        list: {
          cutAt: '|',
          lines: [
            ['chinese'],
            ['english'],
            ['pos_chinese', 'pos_english'],
            ['examples.dulong', 'examples.chinese', 'examples'],
            ['notes'],
            ['number'],
          ],
        },
      },
    ],
  },
};
