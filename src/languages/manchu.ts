import { eightQuestions } from '@/text/rules';
import { first, numbered, type Row } from '@/text/record';
import { soundParts } from '@/text/soundParts';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

/** The columns that explain Manchu and Mongolian words. */
export const EXPLANATIONS = {
  meaning: ['definition_chinese', 'translation', '中文释义', 'meaning', '释义', 'definition'],
  inEnglish: ['definition_eng', '英文释义', 'english'],
  wordClass: ['Part of Speech', 'part_of_speech', 'partOfSpeech', '词性', 'pos'],
  example_chinese: ['example_chinese', '中文例句'],
  example_eng: ['example_eng', '英文例句'],
};

/**
 * The sounds of a word: its transcription, and the phonetic signs and Cyrillic that may share a
 * column.
 */
export function soundsOf(row: Row): Row {
  const { ipa, cyrillic } = soundParts(first(row, ['phonetic', '音标']));
  return {
    transcription: first(row, ['transcription', '转写', '拼音', 'pinyin']),
    ipa: first(row, ['ipa', 'IPA', '国际音标']) || ipa,
    cyrillic: first(row, ['cyrillic', 'Cyrillic', '西里尔文']) || cyrillic,
  };
}

export const manchu: StudyLanguage = {
  code: 'manchu',
  source: STORE.manchu.words,
  course: STORE.manchu.levels,
  fields: {
    ...EXPLANATIONS,
    meaning: ['senses', 'meanings', ...EXPLANATIONS.meaning],
    word: ['manchu', 'word', 'manchu_word', '满语', '单词', '满文'],
    manchu: ['manchu', 'manchu_word', '满文', '满语'],
    reading: ['transcription', 'phonetic', '音标'],
    example_manchu: ['example_manchu', '满语例句'],
  },
  derive: (row) => ({ ...soundsOf(row), senses: numbered(row, 'Definition ', '释义') }),
  forms: () => import('./forms/manchu'),
  card: { badge: ['wordClass'] },
  font: 'Manchu',
  direction: 'vertical',
  keyboard: true,
  routes: { dictionary: '/pages/dict/manyuvue' },
  dictionary: {
    search: rankedBy(eightQuestions, 'word', 'manchu', 'meaning', 'reading', 'inEnglish'),
    asksBackend: true,
    lines: [
      { field: 'manchu', label: 'manchuLabel' },
      { field: 'reading', label: 'phoneticLabel' },
      'meaning',
      { field: 'inEnglish', senses: true },
      'example_manchu',
      'example_chinese',
      'example_eng',
    ],
    badge: 'wordClass',
    keyboard: true,
  },
  detail: {
    fields: { word: ['word'], wordClass: ['pos'] },
    badge: 'wordClass',
    sections: [
      { label: 'transcription', field: 'transcription' },
      { label: 'ipa', field: 'ipa' },
      { label: 'cyrillic', field: 'cyrillic' },
      { label: 'definition', field: 'meaning', list: { cutAt: '|' }, senses: true },
      { label: 'englishDefinition', field: 'inEnglish', senses: true },
      {
        label: 'examples',
        field: 'examples',
        list: { columns: ['example_manchu', 'example_chinese', 'example_eng'] },
      },
    ],
  },
};
