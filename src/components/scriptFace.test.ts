import { expect, test, vi } from 'vitest';
import { fitWord, useScriptFace } from './scriptFace';

vi.mock('@/i18n', () => ({ t: (key: string) => key }));
vi.mock('@/platform/fonts', () => ({ loadFont: async () => true }));
const store = vi.hoisted(() => ({ status: 0, asked: 0 }));
vi.mock('@/platform/http', () => ({
  http: {
    async exists() {
      store.asked++;
      return store.status === 200;
    },
  },
  wasOutOfReach: () => store.status === 0,
}));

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

test('a face that couldn’t be reached is asked for again, one that is there or missing isn’t', async () => {
  const statuses = async (family: string, ...answers: number[]) => {
    store.asked = 0;
    for (store.status of answers) {
      useScriptFace(family);
      await new Promise((resolve) => setTimeout(resolve));
    }
    return [store.asked, useScriptFace(family)['--stand-in']];
  };
  expect(await statuses('Jiaguwen', 0, 200, 200)).toEqual([2, undefined]);
  expect(await statuses('Shuishu', 404, 200)).toEqual([1, '"notOriginalScript"']);
});
