/*
 * Holds rows for a language where the three screens agree throughout, so a single list of texts
 * describes each row.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * The last row fills the reading and meaning columns together: phonetic must beat both pinyin
 * columns, and mandarin the six other meanings.
 */
export default [
  ...inAny(
    ['word', 'wordData', '彝文', 'yiwen'],
    'ʑi²¹',
    { phonetic: 'ʑi', mandarin: '水' },
    everywhere('ʑi²¹', 'ʑi', '水'),
  ),
  ...inAny(
    ['phonetic', '拼音', 'pinyin'],
    'ʑi',
    { word: 'ʑi²¹', mandarin: '水' },
    everywhere('ʑi²¹', 'ʑi', '水'),
  ),
  ...inAny(
    ['mandarin', 'chinese', '汉字', 'hanzi', 'meaning', '释义', 'definition'],
    '水',
    { word: 'ʑi²¹' },
    everywhere('ʑi²¹', '水'),
  ),
  {
    row: {
      word: 'ʑi²¹',
      pinyin: 'pinyin',
      拼音: '拼音',
      phonetic: 'phonetic',
      definition: 'definition',
      释义: '释义',
      meaning: 'meaning',
      hanzi: 'hanzi',
      汉字: '汉字',
      chinese: 'chinese',
      mandarin: 'mandarin',
    },
    ...everywhere('ʑi²¹', 'phonetic', 'mandarin'),
  },
] satisfies Case[];
