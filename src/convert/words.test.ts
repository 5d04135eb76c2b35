/*
 * Builds word writers from tiny tables, one for each mix of rules, and compares their output with
 * exact strings. The tables hold overlapping entries and words inside longer ones, so a wrong
 * match shows up as a different character.
 */
import { expect, it } from 'vitest';
import { partsOf } from '@/text/parts';
import { wordWriter } from './words';

const german = wordWriter({ wasser: ['水'], groß: ['大', '高'], tür: ['门'] }, { joint: '/' });
const thai = wordWriter({ น้ำ: '水', น้ำแข็ง: ['冰', '雪'], ดี: ['好'] }, { keepsBlanks: true });
/**
 * `goux` is written as itself, yet it has to be in the table: as the longest match it keeps `gou`
 * from being found inside it.
 */
const zhuang = wordWriter({ gou: ['𭆸', '古'], gouj: ['九'], goux: ['goux'] }, { asListed: true });
const back = wordWriter({ 𭆸: 'gou', 九: 'gouj' }, { keepsBlanks: true });

// Each row holds the writer, the text, the result without flags, the result with `showAll`, and a
// fragment of the result with `showDualText`.
it.each([
  [german, 'Großes WASSER, 2 Türen', '大es水,2门en', '大/高es水,2门en', 'Groß(大)es'],
  [thai, 'น้ำแข็ง ok\nน้ำดี', '冰 ok\n水好', '冰雪 ok\n水好', 'น้ำแข็ง(冰) ok'],
  [zhuang, 'GOU goujx 1', '𭆸九x1', '𭆸古九x1', 'gou(𭆸)gouj(九)x'],
  [zhuang, 'Goux  goux gou a\nb', 'Goux goux𭆸a b', 'Goux goux𭆸古a b', 'Goux goux gou(𭆸)a b'],
  [back, '𭆸九 𠀀\n', 'gougouj 𠀀\n', 'gougouj 𠀀\n', '𭆸(gou)九(gouj)'],
])('writes the longest words that the table knows (case %#)', (write, text, usual, all, dual) => {
  const flags = { showAll: false, showDualText: false };
  expect(write(text, flags)).toBe(usual);
  expect(write(text, { ...flags, showAll: true })).toBe(all);
  expect(write(text, { ...flags, showDualText: true })).toContain(dual);
});

it('a name that the table doesn’t know stays whole, and no words are found in it', () => {
  const table = { fat: ['胖'], sad: ['难过'], 'new york': ['纽约'], ann: ['安'] };
  const write = wordWriter(table, { keepsNames: true });
  const flags = { showAll: false, showDualText: false };
  // "Fatih" stays because a letter follows the match `fat`, while "Ann" is converted because "’"
  // is no letter. "FATS" begins with two capitals, so it doesn't count as a name.
  expect(write('Fatih, Sadiq Ann’s fats. Sinéad Łukasz New York FATS', flags)).toBe(
    'Fatih,Sadiq安’s胖s.Sinéad Łukasz纽约胖S',
  );
});

it('a text that is converted in parts keeps the blanks between its words', () => {
  const flags = { showAll: false, showDualText: false };
  const parts = partsOf('Eins zwei\ndrei vier fünf', 10);
  expect(parts.length).toBeGreaterThan(2);
  expect(parts.map((part) => german(part, flags)).join('')).toBe('Eins zwei drei vier fünf');
});
