import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(
    ['word', '藏文'],
    'ཆུ',
    { transliteration: 'chu', definition: '水' },
    everywhere('ཆུ', 'chu', '水'),
  ),
  ...inAny(
    ['transliteration', 'pinyin', '转写'],
    'chu',
    { word: 'ཆུ', definition: '水' },
    everywhere('ཆུ', 'chu', '水'),
  ),
  ...inAny(['definition', 'meaning', '释义'], '水', { word: 'ཆུ' }, everywhere('ཆུ', '水')),
  ...inAny(
    ['pos', '词性'],
    '名词',
    { word: 'ཆུ', definition: '水' },
    { dictionary: ['ཆུ', '水'], detail: ['ཆུ', '名词', '水'] },
  ),
  {
    row: {
      藏文: '藏文',
      word: 'word',
      pinyin: 'pinyin',
      transliteration: 'transliteration',
      释义: '释义',
      meaning: 'meaning',
      definition: '❶水❷河',
    },
    dictionary: ['word', 'transliteration', '❶水❷河'],
    card: ['word', 'transliteration', '❶水❷河'],
    detail: ['word', 'transliteration', '❶水\n❷河'],
  },
] satisfies Case[];
