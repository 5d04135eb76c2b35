import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(
    ['pinyin', 'phonetic'],
    'seoi2',
    { word: '水', definition_yue: '饮嘅嘢' },
    everywhere('水', 'seoi2', '饮嘅嘢'),
  ),
  ...inAny(['definition_yue', 'meaning'], '饮嘅嘢', { word: '水' }, everywhere('水', '饮嘅嘢')),
  ...inAny(
    ['example_yue_text', 'example'],
    '饮水。',
    { word: '水', definition_yue: '饮嘅嘢' },
    { dictionary: ['水', '饮嘅嘢', '饮水。'], detail: ['水', '饮嘅嘢', '饮水。'] },
  ),
  {
    row: { word: '水', example_eng: 'To drink water.' },
    dictionary: ['水', 'To drink water.'],
    detail: ['水', 'To drink water.'],
  },
  {
    row: {
      word: '水',
      phonetic: 'phonetic',
      pinyin: 'seoi2',
      yueqie: '书去',
      part_of_speech: '名词',
      meaning: 'meaning',
      definition_yue: '饮嘅嘢',
      definition_eng: 'water|river',
      example: 'example',
      example_yue_text: '饮水。',
      example_yue_pinyin: 'jam2 seoi2.',
      example_yueqie: '于今 书去',
      example_eng: 'To drink water.',
    },
    dictionary: [
      '水',
      'seoi2',
      '书去',
      '饮嘅嘢',
      '1. water\n2. river',
      '饮水。',
      'jam2 seoi2.',
      '于今 书去',
      'To drink water.',
    ],
    card: ['水', 'seoi2 / 书去', '饮嘅嘢'],
    detail: [
      '水',
      'seoi2',
      '书去',
      '饮嘅嘢',
      '1. water\n2. river',
      '饮水。 / jam2 seoi2. / 于今 书去 / To drink water.',
    ],
  },
] satisfies Case[];
