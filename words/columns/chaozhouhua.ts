/*
 * Lists interchangeable column names for headword, reading and meaning, then one crowded row that
 * pins down which column each screen prefers.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * With three readings filled, the dictionary takes pinyin, the card phonetic and the word screen
 * 潮州拼音; the last also prefers 普通话 to meaning.
 */
export default [
  ...inAny(
    ['word', '潮语', 'chaozhou', 'dialect'],
    '食',
    { pinyin: 'ziah8', meaning: '吃' },
    everywhere('食', 'ziah8', '吃'),
  ),
  ...inAny(
    ['pinyin', '潮州拼音', 'phonetic'],
    'ziah8',
    { word: '食', meaning: '吃' },
    everywhere('食', 'ziah8', '吃'),
  ),
  ...inAny(
    ['meaning', 'definition', '普通话', 'mandarin'],
    '吃',
    { word: '食', pinyin: 'ziah8' },
    everywhere('食', 'ziah8', '吃'),
  ),
  {
    row: {
      word: '食',
      pinyin: 'pinyin',
      phonetic: 'phonetic',
      潮州拼音: '潮州拼音',
      meaning: 'meaning',
      definition: 'definition',
      mandarin: 'mandarin',
      普通话: '普通话',
    },
    dictionary: ['食', 'pinyin', 'meaning'],
    card: ['食', 'phonetic', 'meaning'],
    detail: ['食', '潮州拼音', '普通话'],
  },
] satisfies Case[];
