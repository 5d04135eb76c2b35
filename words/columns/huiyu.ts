import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(['word', '词条'], 'фи', { meaning: '水' }, everywhere('фи', '水')),
  ...inAny(['meaning', '释义'], '水', { word: 'фи' }, everywhere('фи', '水')),
  ...inAny(
    ['example', 'examples'],
    'example',
    { word: 'фи', xiaojing: 'xiaojing', meaning: '水' },
    {
      dictionary: ['фи', 'xiaojing', '水', 'example'],
      card: ['фи', 'xiaojing', '水'],
      detail: ['фи', 'xiaojing', '水', 'example'],
    },
  ),
  {
    row: { 词条: '2', word: '1', 释义: '2', meaning: '1', examples: '2', example: '1' },
    detail: ['1', '1', '1'],
  },
] satisfies Case[];
