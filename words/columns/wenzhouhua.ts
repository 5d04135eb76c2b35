import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(['definition', 'meaning'], '看', { word: '眙' }, everywhere('眙', '看')),
  ...inAny(
    ['examples', 'examples_text'],
    '眙书｜｜眙戏',
    { word: '眙', meaning: 'meaning', definition: '看' },
    { dictionary: ['眙', '看'], card: ['眙', '看'], detail: ['眙', '看', '眙书', '眙戏'] },
  ),
  {
    row: {
      word: '眙',
      examples: ['眙书', { text: '眙戏' }, { content: '眙报' }, { example: '眙相' }],
    },
    detail: ['眙', '眙书', '眙戏', '眙报', '眙相'],
  },
] satisfies Case[];
