/*
 * Rows with Cyrillic and Latin spellings, on which the screens agree except for examples.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * cyrillic beats word and latin beats pinyin; examples appear on the word screen but not the card
 * or dictionary.
 */
export default [
  ...inAny(['cyrillic', 'word'], 'му', { meaning: '水' }, everywhere('му', '水')),
  ...inAny(
    ['latin', 'pinyin'],
    'mu',
    { cyrillic: 'му', meaning: '水' },
    everywhere('му', 'mu', '水'),
  ),
  {
    row: {
      word: 'word',
      cyrillic: 'му',
      pinyin: 'pinyin',
      latin: 'mu',
      meaning: '水',
      examples: 'examples',
    },
    dictionary: ['му', 'mu', '水'],
    card: ['му', 'mu', '水'],
    detail: ['му', 'mu', '水', 'examples'],
  },
] satisfies Case[];
