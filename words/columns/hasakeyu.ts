/*
 * Covers a word written in Arabic, Latin and Cyrillic script, with its meaning and examples.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * Cyrillic adds a line of its own instead of competing with latin. An example object is flattened
 * to 'arabic / main_text / translation' on the word screen.
 */
export default [
  ...inAny(['arabic', 'word'], 'سۋ', { definition: '水' }, everywhere('سۋ', '水')),
  ...inAny(['latin', 'pinyin'], 'su', { arabic: 'سۋ' }, everywhere('سۋ', 'su')),
  ...inAny(['definition', 'meaning'], '水', { arabic: 'سۋ' }, everywhere('سۋ', '水')),
  {
    row: {
      word: 'word',
      arabic: 'سۋ',
      pinyin: 'pinyin',
      latin: 'su',
      cyrillic: 'су',
      meaning: 'meaning',
      definition: '水',
      examples: [
        { arabic: 'مەن سۋ ىشەمىن.', main_text: 'Мен су ішемін.', translation: '我喝水。' },
      ],
    },
    dictionary: ['سۋ', 'su', 'су', '水'],
    card: ['سۋ', 'su', 'су', '水'],
    detail: ['سۋ', 'su', 'су', '水', 'مەن سۋ ىشەمىن. / Мен су ішемін. / 我喝水。'],
  },
] satisfies Case[];
