import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { makeScripts } from './scripts';
import { at, table } from './table';

it('the store holds what the syllables say; `npm run scripts` brings it up to date', () => {
  const old = makeScripts().filter(
    ([path, text]) => readFileSync(at(`../content/${path}`), 'utf8') !== text,
  );
  expect(old.map(([path]) => path)).toEqual([]);
});

it.each([
  ['hiragana', 'katakana'],
  ['devanagari', 'siddham'],
])('%s and %s spell each syllable with the same letters', (one, other) => {
  const partners = new Map<string, string>();
  const faults = table('syllables.csv').filter((row) => {
    const letters = [...(row[one] ?? '')];
    const others = [...(row[other] ?? '')];
    return (
      letters.length !== others.length ||
      letters.some((letter, place) => {
        const partner = others[place] ?? '';
        if (!partners.has(letter)) partners.set(letter, partner);
        return partners.get(letter) !== partner;
      })
    );
  });
  expect(faults).toEqual([]);
});
