/*
 * Checks alternative names for the word and its meaning.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * With four meanings filled, the word screen shows 释义 where the other two show definition.
 */
export default [
  ...inAny(['word', '词', '词条'], 'oso', { definition: '水' }, everywhere('oso', '水')),
  ...inAny(
    ['definition', 'meaning', '释义', '意思'],
    '水',
    { word: 'oso' },
    everywhere('oso', '水'),
  ),
  {
    row: { word: 'oso', 意思: '意思', 释义: '释义', meaning: 'meaning', definition: 'definition' },
    dictionary: ['oso', 'definition'],
    card: ['oso', 'definition'],
    detail: ['oso', '释义'],
  },
] satisfies Case[];
