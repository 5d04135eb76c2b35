import { everywhere, inAny, type Case } from '../columnCase';

/** The dictionary shows a character's code even if its row has none. */
const withCode = (...shown: string[]): Omit<Case, 'row'> => ({
  ...everywhere(...shown),
  dictionary: [...shown, 'U+172FD'],
});

export default [
  ...inAny(
    ['char', 'xixia', 'word'],
    '𗋽',
    { syllable: 'zjɨr²', chinese_meaning: '水' },
    withCode('𗋽', 'zjɨr²', '水'),
  ),
  ...inAny(
    ['syllable', 'phonetic'],
    'zjɨr²',
    { char: '𗋽', chinese_meaning: '水' },
    withCode('𗋽', 'zjɨr²', '水'),
  ),
  ...inAny(['chinese_meaning', 'meaning'], '水', { char: '𗋽' }, withCode('𗋽', '水')),
  ...inAny(['english_meaning', 'english'], 'water', { char: '𗋽' }, withCode('𗋽', 'water')),
  {
    row: {
      word: 'word',
      char: '𗋽',
      phonetic: 'phonetic',
      syllable: 'zjɨr²',
      meaning: 'meaning',
      chinese_meaning: '水',
      english: 'english',
      english_meaning: 'water|river',
      structure: '⿰𘠋𘥁',
      code: '3058',
      unicode: 'U+172FD',
    },
    dictionary: ['𗋽', 'zjɨr²', '水', '1. water\n2. river', '⿰𘠋𘥁', '3058', 'U+172FD'],
    card: ['𗋽', 'zjɨr²', '水'],
    detail: ['𗋽', 'zjɨr²', '水', '1. water\n2. river', '⿰𘠋𘥁', '3058'],
  },
] satisfies Case[];
