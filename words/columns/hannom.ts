/*
 * States what is shown for rows with Chinese or English column names, including usage, examples
 * and numbered example words.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * When everything is filled, the dictionary takes the Chinese-named columns, the card and word
 * screen word, pinyin and meaning. The two 例词2 columns share a number and so appear as one line,
 * '渃𩈘 / 脸面'.
 */
export default [
  ...inAny(
    ['汉喃字', 'character', 'word'],
    '渃',
    { 越南语: 'nước', 释义: '水' },
    everywhere('渃', 'nước', '水'),
  ),
  ...inAny(
    ['越南语', 'pinyin', 'phonetic'],
    'nước',
    { 汉喃字: '渃', 释义: '水' },
    everywhere('渃', 'nước', '水'),
  ),
  ...inAny(
    ['释义', 'meaning', 'definition'],
    '水',
    { 汉喃字: '渃', 越南语: 'nước' },
    everywhere('渃', 'nước', '水'),
  ),
  {
    row: {
      word: 'word',
      character: 'character',
      汉喃字: '汉喃字',
      phonetic: 'phonetic',
      pinyin: 'pinyin',
      越南语: '越南语',
      definition: 'definition',
      meaning: 'meaning',
      释义: '释义',
    },
    dictionary: ['汉喃字', '越南语', '释义'],
    card: ['word', 'pinyin', 'meaning'],
    detail: ['word', 'pinyin', 'meaning'],
  },
  ...[
    { usage: '用法一', example: '例句一', related: '词一' },
    { 用法: '用法一', 例句: '例句一', 相关词汇: '词一' },
  ].map((more) => ({
    row: { 汉喃字: '渃', 释义: '水', ...more, '例词2（汉喃字）': '渃𩈘', '例词2（释义）': '脸面' },
    detail: ['渃', '水', '用法一', '例句一', '词一', '渃𩈘 / 脸面'],
  })),
] satisfies Case[];
