import { expect, test } from 'vitest';
import { first, pieces } from './record';

test.each([
  ['the first name with a value', { a: '', b: 'x', c: 'y' }, ['a', 'b', 'c'], 'x'],
  ['nothing where no name has one', { a: null, b: 0, c: [] }, ['a', 'b', 'c', 'd'], ''],
  ['a number as text', { a: 7 }, ['a'], '7'],
  ['a field of a record', { fullData: { character: '𠬠' } }, ['word', 'fullData.character'], '𠬠'],
  ['a field of each of several', { s: [{ zhs: '一' }, {}, { zhs: '二' }] }, ['s.zhs'], '一；二'],
  ['a name that has a dot itself', { 'a.b': 'x', a: { b: 'y' } }, ['a.b'], 'x'],
  ['no text for a record', { a: { b: 'x' } }, ['a'], ''],
  ['nothing of no record', undefined, ['a'], ''],
])('first gives %s', (_, record, names, text) => {
  expect(first(record, names)).toBe(text);
});

test.each([
  ['a | | b|', ['a', 'b']],
  [
    ['a', ''],
    ['a', ''],
  ],
  [undefined, []],
])('pieces of %j', (cell, texts) => {
  expect(pieces(cell, '|')).toEqual(texts);
});
