/*
 * Tries each name for the character, its reading and its meaning, then fills them together to show
 * which is preferred.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * Only the headword differs between screens: the dictionary takes wordData, the card and word
 * screen word. phonetic and mandarin win on all three.
 */
export default [
  ...inAny(
    ['wordData', 'word', 'jiagu', 'char', 'character'],
    '水',
    { phonetic: 'shuǐ', mandarin: '河流' },
    everywhere('水', 'shuǐ', '河流'),
  ),
  ...inAny(
    ['phonetic', 'pinyin'],
    'shuǐ',
    { wordData: '水', mandarin: '河流' },
    everywhere('水', 'shuǐ', '河流'),
  ),
  ...inAny(
    ['mandarin', 'meaning', 'definition'],
    '河流',
    { wordData: '水' },
    everywhere('水', '河流'),
  ),
  {
    row: {
      word: 'word',
      wordData: 'wordData',
      pinyin: 'pinyin',
      phonetic: 'phonetic',
      definition: 'definition',
      meaning: 'meaning',
      mandarin: 'mandarin',
    },
    dictionary: ['wordData', 'phonetic', 'mandarin'],
    card: ['word', 'phonetic', 'mandarin'],
    detail: ['word', 'phonetic', 'mandarin'],
  },
] satisfies Case[];
