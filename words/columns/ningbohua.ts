/*
 * Lists the names under which a word, reading and meaning may arrive, and a row on which the
 * screens disagree.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * Three readings give three results: pinyin in the dictionary, pronunciation on the card, 拼音 on
 * the word screen, which also takes 宁波话 and 釋義.
 */
export default [
  ...inAny(
    ['word', '宁波话', 'character'],
    '侬',
    { pinyin: 'nou6', meaning: '你' },
    everywhere('侬', 'nou6', '你'),
  ),
  ...inAny(
    ['pinyin', 'pronunciation', '拼音', 'phonetic'],
    'nou6',
    { word: '侬', meaning: '你' },
    everywhere('侬', 'nou6', '你'),
  ),
  ...inAny(['meaning', 'definition', '釋義', '释义'], '你', { word: '侬' }, everywhere('侬', '你')),
  {
    row: {
      宁波话: '宁波话',
      word: 'word',
      拼音: '拼音',
      pronunciation: 'pronunciation',
      pinyin: 'pinyin',
      释义: '释义',
      釋義: '釋義',
      meaning: 'meaning',
    },
    dictionary: ['word', 'pinyin', 'meaning'],
    card: ['word', 'pronunciation', 'meaning'],
    detail: ['宁波话', '拼音', '釋義'],
  },
] satisfies Case[];
