import { sixQuestions } from '@/text/rules';
import { first } from '@/text/record';
import { soundParts } from '@/text/soundParts';
import { markless, onServer, rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

/** A word has up to ten, each in its column. */
const SENSES = Array.from({ length: 10 }, (_, index) => `Definition ${index + 1}`);

export const manchu: StudyLanguage = {
  code: 'manchu',
  source: '满文_满族语言/满语单词卡/manchu.csv',
  course: '满文_满族语言/关卡题库/manchu_data.json',
  fields: { reading: ['transcription', 'phonetic'], meaning: ['definition'] },
  derive: (row) => ({
    ...soundParts(row),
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
      markless(rankedBy(sixQuestions, 'word', 'reading', 'senses', 'manchu', 'definition_eng')),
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
  detail: {
    badge: 'pos',
    sections: [
      { label: 'transcription', field: 'reading' },
      { label: 'ipa', field: 'ipa' },
      { label: 'cyrillic', field: 'cyrillic' },
      { label: 'definition', field: 'senses', list: { cutAt: '；' } },
      { label: 'englishDefinition', field: 'definition_eng', senses: true },
    ],
  },
};
