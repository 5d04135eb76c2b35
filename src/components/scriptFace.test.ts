import { expect, test } from 'vitest';
import { linesOf } from './scriptFace';

test.each([
  ['𛆁', 1, 1],
  ['ab cd', 1, 5],
  ['abcdefgh', 1, 8],
  ['abc defgh i', 2, 7],
  ['བཀྲ་ཤིས་བདེ་ལེགས', 2, 8],
  ['あかさん【赤さん】', 2, 5],
])('%s stands in %i lines of at most %i characters', (word, lines, length) => {
  expect(linesOf(word, (text) => Array.from(text).length)).toEqual({ lines, length });
});
