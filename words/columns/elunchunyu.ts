/*
 * Checks two meaning columns, alone and together.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * With both filled, the word screen takes meaning, the others def.
 */
export default [
  ...inAny(['def', 'meaning'], '水', { word: 'muː' }, everywhere('muː', '水')),
  {
    row: { word: 'muː', def: 'def', meaning: 'meaning', examples: 'examples' },
    dictionary: ['muː', 'def'],
    card: ['muː', 'def'],
    detail: ['muː', 'meaning', 'examples'],
  },
] satisfies Case[];
