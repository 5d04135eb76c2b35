import { expect, it } from 'vitest';
import { partsOf } from './parts';

it.each([
  ['', []],
  ['ab', ['ab']],
  ['ab.\ncd\nefghij', ['ab.\n', 'cd\n', 'efghij']],
  ['ab, cdefgh𠀀𠀀𠀀𠀀', ['ab, ', 'cdef', 'gh𠀀𠀀𠀀𠀀']],
])('parts "%s" where it parts by itself', (text, parts) => {
  expect(partsOf(text, 6)).toEqual(parts);
});
