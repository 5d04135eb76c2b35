/*
 * Covers alternative names for word and meaning.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * With everything filled, the card prefers word and meaning, the other screens 词头 and 释义.
 */
export default [
  ...inAny(['词头', 'word', 'character'], 'hka', { meaning: '水' }, everywhere('hka', '水')),
  ...inAny(['释义', 'meaning', 'definition'], '水', { word: 'hka' }, everywhere('hka', '水')),
  {
    row: { word: 'word', 词头: '词头', definition: 'definition', meaning: 'meaning', 释义: '释义' },
    dictionary: ['词头', '释义'],
    card: ['word', 'meaning'],
    detail: ['词头', '释义'],
  },
] satisfies Case[];
