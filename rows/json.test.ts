import { expect, test } from 'vitest';
import { firstRowsOf, rowsOf } from './json';

const rows = [{ word: 'a' }, { word: 'b' }];

test.each([
  ['a list', rows, rows],
  ['a record that holds it', { total: 2, entries: rows }, rows],
  ['rows beside a record of what is said of them', { meta: { n: 2 }, rows }, rows],
  ['records by number', { 0: rows[0], 1: rows[1] }, rows],
  ['records by number in a record', { characters: { 1: rows[0], 2: rows[1] } }, rows],
  [
    'lists of records, the first of each a word',
    { a: [rows[0], { word: 'x' }], b: [rows[1]] },
    rows,
  ],
  ['one list under any name', { words: rows }, rows],
  ['records beside what is said of them', { version: '2.0', 1: rows[0], 2: rows[1] }, rows],
  ['a list with what is no row', [null, [rows[0], 'more'], 'text', rows[1]], rows],
  ['a list beside others', { version: 3, meta: { n: 1 }, tags: ['x'], words: rows }, rows],
  ['a row with lists', { word: 'a', examples: rows }, [{ word: 'a', examples: rows }]],
  ['a single row', { word: 'a', tags: ['b'] }, [{ word: 'a', tags: ['b'] }]],
  ['nothing', {}, []],
  ['no error in its place', { code: 503, message: 'busy' }, []],
  ['no record', 'text', []],
])('a word list can be %s', (_, data, list) => {
  expect(rowsOf(data)).toEqual(list);
});

test.each([
  ['[{"word":"a"},\n{"word":"b"},\n{"wo', rows],
  ['{"words":[{"word":"a"},{"word":"b"},{"word', []],
  ['<!doctype html>', []],
])('a list that is still coming begins with its first rows: %s', (start, first) => {
  expect(firstRowsOf(start)).toEqual(first);
});
