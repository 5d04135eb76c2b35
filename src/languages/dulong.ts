import { first, isRecord, unpacked, type Row } from '@/text/record';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

/** A sentence and its translations, each on a line of its own. */
const exampleText = (example: unknown): string =>
  isRecord(example)
    ? ['dulong', 'english', 'chinese']
        .map((name) => first(example, [name]))
        .filter(Boolean)
        .join('\n')
    : String(example);

/** A definition with its examples as one text. */
function withSentences(definition: unknown): unknown {
  if (!isRecord(definition) || !Array.isArray(definition.examples)) return definition;
  return {
    ...definition,
    sentences: definition.examples.map(exampleText).join('\n'),
  } satisfies Row;
}

export const dulong: StudyLanguage = {
  code: 'dulong',
  source: STORE.dulong.words,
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
    return { definitions: Array.isArray(definitions) ? definitions.map(withSentences) : [] };
  },
  card: { meaningLength: 30 },
  dictionary: {
    copyKey: 'lang_registry_dict_dulong',
    setsLanguage: true,
    handOver: 'dulongWordDetail',
  },
  detail: {
    source: STORE.dulong.dictionary,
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
            ['sentences', 'examples'],
            ['notes'],
            { field: 'number', label: 'glyphCodeLabel' },
          ],
        },
      },
    ],
  },
};
