/*
 * Covers Chinese and English meanings, several reading columns and an example with its
 * translation, first one column at a time and then in a crowded row.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * The dictionary prefers word and pronunciation, the card and word screen character and name. An
 * example and its translation are two lines in the dictionary but one, joined by ' / ', on the
 * word screen, which also adds ipa.
 */
export default [
  ...inAny(
    ['word', 'character', 'Unicode', 'wordData'],
    'ʥi³¹',
    { name: 'jjiq', chinese_meaning: '水' },
    everywhere('ʥi³¹', 'jjiq', '水'),
  ),
  ...inAny(
    ['pronunciation', 'name', '名称', 'phonetic', 'pinyin'],
    'jjiq',
    { word: 'ʥi³¹', chinese_meaning: '水' },
    everywhere('ʥi³¹', 'jjiq', '水'),
  ),
  ...inAny(
    ['chinese_meaning', '中文含义', 'meaning', 'mandarin'],
    '水',
    { word: 'ʥi³¹' },
    everywhere('ʥi³¹', '水'),
  ),
  ...inAny(
    ['english_meaning', 'englishMeaning', 'english'],
    'water',
    { word: 'ʥi³¹' },
    { dictionary: ['ʥi³¹', 'water'], detail: ['ʥi³¹', 'water'] },
  ),
  {
    row: {
      word: 'word',
      character: 'character',
      pronunciation: 'pronunciation',
      name: 'name',
      ipa: 'ipa',
      meaning: 'meaning',
      chinese_meaning: 'chinese_meaning',
      example: 'example',
      example_translation: 'example_translation',
    },
    dictionary: ['word', 'pronunciation', 'chinese_meaning', 'example', 'example_translation'],
    card: ['character', 'name', 'chinese_meaning'],
    detail: ['character', 'name', 'ipa', 'chinese_meaning', 'example / example_translation'],
  },
] satisfies Case[];
