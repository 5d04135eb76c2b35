import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(
    ['yi_word', 'word', '彝语', 'yiyu'],
    'ꀆ',
    { pinyin: 'yyp', definition_zh: '水' },
    everywhere('ꀆ', 'yyp', '水'),
  ),
  ...inAny(
    ['pinyin', 'phonetic', 'ipa', '拼音', '音标'],
    'yyp',
    { word: 'ꀆ', definition_zh: '水' },
    everywhere('ꀆ', 'yyp', '水'),
  ),
  ...inAny(
    ['definition_zh', 'mandarin', '汉语释义', '释义', 'definition', 'meaning', 'zhs'],
    '水',
    { word: 'ꀆ' },
    everywhere('ꀆ', '水'),
  ),
  ...inAny(
    ['senses'],
    [
      { zhs: '水', pos: '名词', eng: 'water', example: 'ꀆ ꅝ', example_tran: '喝水' },
      { zhs: '河' },
    ],
    { word: 'ꀆ' },
    {
      dictionary: ['ꀆ', '水；河'],
      card: ['ꀆ', '水；河'],
      detail: ['ꀆ', '水 / 名词 / water / ꀆ ꅝ / 喝水', '河'],
    },
  ),
  {
    row: { word: 'ꀆ', senses: '[{"zhs":"水"},{"zhs":"河"}]', related_words: '["ꀇ","ꀈ"]' },
    dictionary: ['ꀆ', '水；河'],
    detail: ['ꀆ', '水', '河', 'ꀇ；ꀈ'],
  },
  {
    row: {
      yi_word: 'yi_word',
      word: 'word',
      pinyin: 'yyp',
      ipa: 'ʑɿ˨˩',
      senses: [{ zhs: 'senses' }],
      definition_zh: 'definition_zh',
      meaning: 'meaning',
      etymology: '古语',
      usage: '口语',
    },
    dictionary: ['yi_word', 'yyp/ʑɿ˨˩', 'senses'],
    card: ['word', 'yyp/ʑɿ˨˩', 'definition_zh'],
    detail: ['yi_word', 'yyp', 'ʑɿ˨˩', 'senses', '古语', '口语'],
  },
  {
    row: {
      word: 'ꀆ',
      pos: '名词',
      definition_zh: 'definition_zh',
      meaning: 'meaning',
      definition_en: 'water',
      example: 'ꀆ ꅝ',
      example_translation: '喝水',
    },
    dictionary: ['ꀆ', 'meaning'],
    card: ['ꀆ', 'definition_zh'],
    detail: ['ꀆ', 'definition_zh / 名词 / water / ꀆ ꅝ / 喝水'],
  },
] satisfies Case[];
