import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(['uyghur', 'word'], 'سۇ', { latin: 'su', chinese: '水' }, everywhere('سۇ', 'su', '水')),
  ...inAny(
    ['latin', 'pinyin'],
    'su',
    { uyghur: 'سۇ', chinese: '水' },
    everywhere('سۇ', 'su', '水'),
  ),
  ...inAny(['chinese', 'meaning'], '水', { uyghur: 'سۇ' }, everywhere('سۇ', '水')),
  {
    row: {
      word: 'word',
      uyghur: 'سۇ',
      pinyin: 'pinyin',
      latin: 'su',
      meaning: '河',
      chinese: '水',
    },
    dictionary: ['سۇ', 'su', '水'],
    card: ['word', 'su', '水'],
    detail: ['سۇ', 'su', '水'],
  },
] satisfies Case[];
