import { first, pieces, type Row } from '@/text/record';
import { eightQuestions } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

const fields = {
  word: ['arabic', 'word'],
  reading: ['latin', 'pinyin'],
  cyrillic: ['cyrillic'],
  meaning: ['definition', 'meaning'],
};

/** The file has a row for each example of a word: gathers them in one row per word. */
export function foldExamples(rows: readonly Row[]): Row[] {
  const words = new Map<string, Row & { examples: unknown[] }>();
  for (const row of rows) {
    const key = Object.values(fields)
      .map((names) => first(row, names))
      .join('||');
    const word = words.get(key) ?? { ...row, examples: [...pieces(row.examples, '|')] };
    words.set(key, word);
    const example = {
      arabic: first(row, ['example_arabic']),
      main_text: first(row, ['example_main_text']),
      translation: first(row, ['example_translation']),
    };
    if (Object.values(example).some(Boolean)) word.examples.push(example);
  }
  return [...words.values()];
}

export const hasakeyu: StudyLanguage = {
  code: 'hasakeyu',
  source: STORE.hasakeyu.words,
  course: STORE.hasakeyu.levels,
  fold: foldExamples,
  fields,
  readings: ['reading', 'cyrillic'],
  forms: () => import('./forms/hasakeyu'),
  card: { reading: false, more: [['latin', 'pinyin'], ['cyrillic']], meaningLength: 20 },
  font: 'Naskh',
  direction: 'rtl',
  routes: { characters: null },
  dictionary: {
    search: rankedBy(eightQuestions, 'word', 'reading', 'cyrillic', 'meaning'),
    welcome: 'threeScriptsTip',
    lines: ['reading', 'cyrillic', 'meaning'],
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'latinTranscription', field: 'reading' },
      { label: 'cyrillicTranscription', field: 'cyrillic' },
      { label: 'definition', field: 'meaning' },
      {
        label: 'examples',
        field: 'examples',
        list: { cutAt: '|', lines: [['arabic'], ['main_text'], ['translation']] },
      },
    ],
  },
};
