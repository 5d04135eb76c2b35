import { sixQuestions } from '@/text/rules';
import { first } from '@/text/record';
import { onServer, rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

const SENSES = ['Definition 1', 'Definition 2', 'Definition 3'];

export const manchu: StudyLanguage = {
  code: 'manchu',
  source: '满文_满族语言/满语单词卡/manchu.csv',
  fields: { reading: ['transcription', 'phonetic'], meaning: ['definition'] },
  derive: (row) => ({
    senses: SENSES.map((name) => first(row, [name])).filter(Boolean),
  }),
  card: {
    word: ['manchu', 'word'],
    badge: ['Part of Speech', 'partOfSpeech'],
    meaning: ['senses', 'meaning'],
  },
  font: 'Manchu',
  direction: 'vertical',
  keyboard: true,
  routes: { dictionary: '/pages/dict/manyuvue' },
  dictionary: {
    search: onServer(
      rankedBy(sixQuestions, 'word', 'manchu', 'senses', 'reading', 'definition_eng'),
    ),
    lines: [
      { field: 'reading', label: 'phoneticLabel' },
      'senses',
      { field: 'definition_eng', senses: true },
    ],
    badge: 'pos',
    keyboard: true,
    setsLanguage: true,
  },
};
