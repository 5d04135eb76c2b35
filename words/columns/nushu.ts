/*
 * Covers the columns for a sign, its reading and its meaning, including a short gloss beside a
 * fuller one and a fallback reading.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * With both glosses filled the dictionary shows 女儿, the card 女 and the word screen both. An empty
 * phonetic gives way to sign_reading, 'na33'.
 */
export default [
  ...inAny(
    ['word', 'wordData', 'nushu'],
    '𛆁',
    { phonetic: 'njy33', mandarin: '女儿' },
    everywhere('𛆁', 'njy33', '女儿'),
  ),
  ...inAny(
    ['phonetic', 'pinyin'],
    'njy33',
    { word: '𛆁', mandarin: '女儿' },
    everywhere('𛆁', 'njy33', '女儿'),
  ),
  ...inAny(
    ['mandarin', 'dialect', 'meaning', 'definition'],
    '女儿',
    { word: '𛆁' },
    everywhere('𛆁', '女儿'),
  ),
  {
    row: {
      word: '𛆁',
      definition: 'definition',
      meaning: 'meaning',
      dialect: '女',
      mandarin: '女儿',
      usage: '口语',
    },
    dictionary: ['𛆁', '女儿'],
    card: ['𛆁', '女'],
    detail: ['𛆁', '女', '女儿', '口语'],
  },
  {
    row: { word: '𛅱', phonetic: '', sign_reading: 'na33', mandarin: '二' },
    dictionary: ['𛅱', 'na33', '二'],
    card: ['𛅱', 'na33', '二'],
    detail: ['𛅱', 'na33', '二'],
  },
] satisfies Case[];
