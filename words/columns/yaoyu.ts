import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(['word', '瑶文'], 'wuom', { chinese: '水' }, everywhere('wuom', '水')),
  ...inAny(['chinese', '中文', 'meaning'], '水', { word: 'wuom' }, everywhere('wuom', '水')),
  ...inAny(
    ['english', '英文'],
    'water',
    { word: 'wuom', chinese: '水' },
    { dictionary: ['wuom', '水'], card: ['wuom', '水'], detail: ['wuom', '水', 'water'] },
  ),
  {
    row: {
      word: 'word',
      瑶文: '瑶文',
      chinese: 'chinese',
      中文: '中文',
      meaning: 'meaning',
      english: 'english',
      英文: '英文',
    },
    dictionary: ['word', 'chinese'],
    card: ['word', 'chinese'],
    detail: ['word', 'chinese', 'english'],
  },
] satisfies Case[];
