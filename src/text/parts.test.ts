import { expect, it } from 'vitest';
import { partsOf } from './parts';

it.each([
  ['', []],
  ['ab', ['ab']],
  ['ab.\ncd\nefghij', ['ab.\n', 'cd\n', 'efghij']],
  ['ab, cdefgh𠀀𠀀𠀀𠀀', ['ab, ', 'cdef', 'gh𠀀𠀀𠀀𠀀']],
])('cuts "%s" at the best places', (text, parts) => {
  expect(partsOf(text, 6)).toEqual(parts);
});
