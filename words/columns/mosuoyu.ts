/*
 * Checks two possible meaning columns, a reading the dictionary leaves out, and examples.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * dialect_note is the meaning when both are filled; definition then adds a line except on the
 * card. Blank parts of 'a | | b' are dropped.
 */
export default [
  ...inAny(['dialect_note', 'definition'], '水', { word: 'dʑi³³' }, everywhere('dʑi³³', '水')),
  ...inAny(
    ['source', 'phonetic'],
    'jji',
    { word: 'dʑi³³', dialect_note: '水' },
    { dictionary: ['dʑi³³', '水'], card: ['dʑi³³', 'jji', '水'], detail: ['dʑi³³', 'jji', '水'] },
  ),
  {
    row: { word: 'dʑi³³', definition: 'water', dialect_note: '水', examples: 'a | | b' },
    dictionary: ['dʑi³³', '水', 'water', 'a；b'],
    card: ['dʑi³³', '水'],
    detail: ['dʑi³³', '水', 'water', 'a', 'b'],
  },
  { row: { word: 'dʑi³³', examples: ['a', 'b'] }, detail: ['dʑi³³', 'a', 'b'] },
] satisfies Case[];
