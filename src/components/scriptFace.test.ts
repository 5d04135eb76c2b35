import { expect, test, vi } from 'vitest';
import { fitWord, useScriptFace } from './scriptFace';

vi.mock('@/i18n', () => ({ t: (key: string) => key }));
vi.mock('@/platform/fonts', () => ({ loadFont: async () => true }));

test.each([
  ['𛆁', 1, 1],
  ['ab cd', 1, 5],
  ['abcdefgh', 1, 8],
  ['abc defgh i', 2, 7],
  ['བཀྲ་ཤིས་བདེ་ལེགས', 2, 8],
  ['あかさん【赤さん】', 2, 5],
  ['ab³³cd⁵⁵efg', 2, 7],
  ['abcd\u202fefgh', 1, 9],
])('%s stands in %i lines of at most %i characters', (word, lines, length) => {
  expect(fitWord(word, (text) => Array.from(text).length)).toEqual({ lines, length });
});

test.each([
  ['a script without a face', 'NoSuchFace', '"notOriginalScript"'],
  ['a script with one', 'Nushu', undefined],
  ['ordinary writing', undefined, undefined],
])('the note beside words of %s', (_, family, note) => {
  expect(useScriptFace(family)['--stand-in']).toBe(note);
});
