import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(['word', 'wa_word'], 'rom', { meaning: '水' }, everywhere('rom', '水')),
  ...inAny(['meaning', 'chinese_meaning'], '水', { word: 'rom' }, everywhere('rom', '水')),
  {
    row: { word: 'word', wa_word: 'wa_word', meaning: '水', chinese_meaning: '河' },
    dictionary: ['word', '水'],
    card: ['wa_word', '河'],
    detail: ['word', '水'],
  },
] satisfies Case[];
