import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(
    ['word', 'wordData', '词条', '嶷文', 'yiwen'],
    '渿',
    { phonetic: 'su³³', mandarin: '水' },
    everywhere('渿', 'su³³', '水'),
  ),
  ...inAny(
    ['phonetic', '拼音', 'pinyin'],
    'su³³',
    { word: '渿', mandarin: '水' },
    everywhere('渿', 'su³³', '水'),
  ),
  ...inAny(
    ['mandarin', 'chinese', '汉字', 'hanzi', 'meaning', '释义', 'definition'],
    '水',
    { word: '渿' },
    everywhere('渿', '水'),
  ),
  {
    row: {
      word: '渿',
      phonetic: 'su³³',
      dialect: '水头',
      definition: 'definition',
      meaning: 'meaning',
      chinese: 'chinese',
      mandarin: '水',
      usage: '口语',
      english: 'water',
    },
    dictionary: ['渿', 'su³³', '水头', '水'],
    card: ['渿', 'su³³', '水'],
    detail: ['渿', 'su³³', '水头', '水', '口语', 'water'],
  },
] satisfies Case[];
