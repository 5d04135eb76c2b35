/*
 * Checks paired column names, an extra xiaojing line and placeholder values.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * A lone '-' counts as empty, so the last row falls through to word, meaning and example.
 */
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
    row: { 词条: '-', word: 'фи', 释义: '-', meaning: '水', examples: '-', example: 'example' },
    detail: ['фи', '水', 'example'],
  },
] satisfies Case[];
