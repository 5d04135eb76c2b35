/*
 * Sets out which columns may supply a word, its reading and its meaning, how numbered meanings add
 * to a named one, and how the screens differ on a full row.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * 中文释义 comes first and the numbered ones follow, giving '水；河；雨'. On the full row the dictionary
 * shows definition_chinese and 'ʊs ус' whole; the word screen takes translation and splits the
 * phonetic text in two.
 */
export default [
  ...inAny(
    ['word', 'mongol_word', '蒙古语', '单词', '蒙古文', '蒙文'],
    'ᠤᠰᠤ',
    { transcription: 'usu', translation: '水' },
    everywhere('ᠤᠰᠤ', 'usu', '水'),
  ),
  ...inAny(
    ['transcription', '转写', '拼音', 'pinyin', 'phonetic', '音标'],
    'usu',
    { word: 'ᠤᠰᠤ', translation: '水' },
    everywhere('ᠤᠰᠤ', 'usu', '水'),
  ),
  ...inAny(
    [
      'definition_chinese',
      'translation',
      '中文释义',
      'meaning',
      '释义',
      'definition',
      '释义1',
      '释义11',
    ],
    '水',
    { word: 'ᠤᠰᠤ' },
    everywhere('ᠤᠰᠤ', '水'),
  ),
  {
    row: { 蒙古语: 'ᠤᠰᠤ', 中文释义: '水', 释义1: '河', 释义2: '雨' },
    ...everywhere('ᠤᠰᠤ', '水；河；雨'),
  },
  {
    row: {
      word: 'ᠤᠰᠤ',
      transcription: 'usu',
      phonetic: 'ʊs ус',
      definition_chinese: 'definition_chinese',
      translation: 'translation',
      meaning: 'meaning',
      英文释义: 'water',
      蒙古语例句: 'ᠤᠰᠤ ᠤᠤᠭᠤᠬᠤ',
      中文例句: '喝水',
      英文例句: 'to drink water',
    },
    dictionary: [
      'ᠤᠰᠤ',
      'usu',
      'ʊs ус',
      'definition_chinese',
      'water',
      'ᠤᠰᠤ ᠤᠤᠭᠤᠬᠤ',
      '喝水',
      'to drink water',
    ],
    card: ['ᠤᠰᠤ', 'usu', 'translation'],
    detail: [
      'ᠤᠰᠤ',
      'usu',
      'ʊs',
      'ус',
      'translation',
      'water',
      'ᠤᠰᠤ ᠤᠤᠭᠤᠬᠤ / 喝水 / to drink water',
    ],
  },
] satisfies Case[];
