/*
 * Tries the many names a word, reading or meaning may go by, then a row where the screens part
 * ways over the meaning.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * In the last row mandarin wins on the word screen and definition elsewhere; pos and example are
 * shown on the word screen alone.
 */
export default [
  ...inAny(
    ['word', 'huyu', '沪语', 'dialect', '词头'],
    '侬',
    { phonetic: 'non', meaning: '你' },
    everywhere('侬', 'non', '你'),
  ),
  ...inAny(
    ['phonetic', 'pronunciation', 'pinyin', 'wupin', '拼音'],
    'non',
    { word: '侬', meaning: '你' },
    everywhere('侬', 'non', '你'),
  ),
  ...inAny(
    ['meaning', 'definition', 'chinese', '汉字', 'hanzi', '释义', 'mandarin'],
    '你',
    { word: '侬' },
    everywhere('侬', '你'),
  ),
  {
    row: {
      word: '侬',
      拼音: '拼音',
      phonetic: 'phonetic',
      definition: 'definition',
      mandarin: 'mandarin',
      pos: '代词',
      example: '侬好',
    },
    dictionary: ['侬', 'phonetic', 'definition'],
    card: ['侬', 'phonetic', 'definition'],
    detail: ['侬', 'phonetic', 'mandarin', '代词', '侬好'],
  },
] satisfies Case[];
