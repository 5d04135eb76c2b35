import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(
    ['单词', 'word', '词目', '词头', '方块壮文', 'char', 'Headword'],
    'raemx',
    { 释义: '水' },
    everywhere('raemx', '水'),
  ),
  ...inAny(
    ['释义', 'meaning', '釋義', 'definition', 'Definition'],
    '水',
    { 单词: 'raemx' },
    everywhere('raemx', '水'),
  ),
  ...inAny(
    ['phonetic', '拉丁壮文', 'zhuang', 'Zhuang', 'pinyin'],
    'raemx',
    { 方块壮文: '淰', 释义: '水' },
    { dictionary: ['淰', '水'], card: ['淰', 'raemx', '水'], detail: ['淰', 'raemx', '水'] },
  ),
  ...inAny(['notes', 'Notes'], '古字', { 单词: 'raemx' }, { detail: ['raemx', '古字'] }),
  {
    row: {
      词头: '词头',
      word: 'word',
      单词: '单词',
      definition: 'definition',
      釋義: '釋義',
      meaning: 'meaning',
      释义: '释义',
    },
    ...everywhere('单词', '释义'),
  },
] satisfies Case[];
