/*
 * Covers word and meaning columns, and examples given as barred text or as a list.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * 'a | | b' loses its blank middle part; the dictionary joins the rest as 'a；b'.
 */
export default [
  ...inAny(['word', 'character', '词头'], 'ʔu³⁵', { definition: '水' }, everywhere('ʔu³⁵', '水')),
  ...inAny(['definition', 'meaning'], '水', { word: 'ʔu³⁵' }, everywhere('ʔu³⁵', '水')),
  ...inAny(
    ['examples'],
    'a | | b',
    { word: 'ʔu³⁵', definition: 'definition', meaning: 'meaning' },
    {
      dictionary: ['ʔu³⁵', 'definition', 'a；b'],
      card: ['ʔu³⁵', 'definition'],
      detail: ['ʔu³⁵', 'meaning', 'a', 'b'],
    },
  ),
  { row: { word: 'ʔu³⁵', examples: ['a', 'b'] }, detail: ['ʔu³⁵', 'a', 'b'] },
] satisfies Case[];
