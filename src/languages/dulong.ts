import type { StudyLanguage } from './types';

/** The further meanings are a JSON text in one cell. */
function readList(cell: unknown): unknown {
  if (typeof cell !== 'string') return cell ?? [];
  try {
    return JSON.parse(cell || '[]');
  } catch {
    return [];
  }
}

export const dulong: StudyLanguage = {
  code: 'dulong',
  source: '独龙语-独龙族/词汇词典/dulong.csv',
  fields: { meaning: ['definition_zh', 'definition_en'], pos: ['pos_zh', 'pos'] },
  derive: (row) => ({ definitions: readList(row.definitions) }),
  card: { meaningLength: 30 },
  dictionary: {
    copyKey: 'lang_registry_dict_dulong',
    setsLanguage: true,
    handOver: 'dulongWordDetail',
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'phonetic', field: 'phonetic' },
      { label: 'definition', field: 'definition_zh', senses: true },
      { label: 'englishDefinition', field: 'definition_en', senses: true },
      { label: 'examples', field: 'examples' },
    ],
  },
};
