/*
 * Tries each alternative column alone, then fills them together to show the preference of each
 * screen.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * The reading comes from pinyin in the dictionary, phonetic on the card and 音节 on the word screen,
 * which also prefers 词头 and 释义文本.
 */
export default [
  ...inAny(
    ['word', '词头', 'character', 'suzhou'],
    '倷',
    { pinyin: 'ne', meaning: '你' },
    everywhere('倷', 'ne', '你'),
  ),
  ...inAny(
    ['pinyin', '音节', 'phonetic'],
    'ne',
    { word: '倷', meaning: '你' },
    everywhere('倷', 'ne', '你'),
  ),
  ...inAny(
    ['meaning', 'definition', '释义文本', '释义'],
    '你',
    { word: '倷' },
    everywhere('倷', '你'),
  ),
  {
    row: {
      词头: '词头',
      word: 'word',
      音节: '音节',
      phonetic: 'phonetic',
      pinyin: 'pinyin',
      释义: '释义',
      释义文本: '释义文本',
      meaning: 'meaning',
    },
    dictionary: ['word', 'pinyin', 'meaning'],
    card: ['word', 'phonetic', 'meaning'],
    detail: ['词头', '音节', '释义文本'],
  },
] satisfies Case[];
