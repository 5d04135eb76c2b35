/*
 * Covers the columns that can supply the word, reading and meaning, and the order of preference
 * when several are filled at once.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * A lone definition serves as the meaning, but beside 释义_中文 it becomes an extra line on the word
 * screen. The dictionary alone prefers 词条 to word.
 */
export default [
  ...inAny(['词条', 'word', 'dailu', '傣泐文'], 'ᦓᧄᧉ', { 释义: '水' }, everywhere('ᦓᧄᧉ', '水')),
  ...inAny(
    ['pronunciation', '音标', 'phonetic', '拼音', 'pinyin'],
    'nam˩˧',
    { word: 'ᦓᧄᧉ', definition_zh: '水' },
    everywhere('ᦓᧄᧉ', 'nam˩˧', '水'),
  ),
  ...inAny(
    ['definition_zh', '释义_中文', '释义', 'chinese', '汉字', 'hanzi', 'meaning', 'definition'],
    '水',
    { word: 'ᦓᧄᧉ' },
    everywhere('ᦓᧄᧉ', '水'),
  ),
  {
    row: {
      word: 'word',
      词条: '词条',
      phonetic: 'phonetic',
      音标: '音标',
      meaning: 'meaning',
      definition: 'water',
      chinese: 'chinese',
      释义_中文: '释义_中文',
    },
    dictionary: ['词条', '音标', '释义_中文'],
    card: ['word', '音标', '释义_中文'],
    detail: ['word', '音标', '释义_中文', 'water'],
  },
] satisfies Case[];
