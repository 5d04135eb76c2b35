/*
 * Gives rows whose meaning sits in one of three columns, as text or as a list.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * Both list forms join with ；, and '1' from definitions beats '2' and '3'.
 */
export default [
  ...inAny(
    ['definitions', 'definition', 'meaning'],
    '水',
    { word: 'ramx' },
    everywhere('ramx', '水'),
  ),
  { row: { word: 'ramx', definitions: ['水', '河'] }, ...everywhere('ramx', '水；河') },
  { row: { word: 'ramx', definitions: '["水", "河"]' }, ...everywhere('ramx', '水；河') },
  {
    row: { word: 'ramx', meaning: '3', definition: '2', definitions: '1' },
    ...everywhere('ramx', '1'),
  },
] satisfies Case[];
