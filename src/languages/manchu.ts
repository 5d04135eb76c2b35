import { first } from '@/text/record';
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
};
