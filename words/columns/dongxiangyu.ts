/*
 * Tries each column alone, then several together.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * The digits give the expected rank: word and definition hold '1' and win.
 */
export default [
  ...inAny(['word', '词条'], 'usu', { definition: '水' }, everywhere('usu', '水')),
  ...inAny(['definition', '释义', 'meaning'], '水', { word: 'usu' }, everywhere('usu', '水')),
  {
    row: { 词条: '2', word: '1', meaning: '3', 释义: '2', definition: '1' },
    ...everywhere('1', '1'),
  },
] satisfies Case[];
