import { expect, test } from 'vitest';
import {
  createSearchIndex,
  deduplicate,
  fuzzyMatch,
  highlightText,
  incrementalLoad,
  paginate,
  quickSearch,
  regexMatch,
  tokenize,
} from './searchTools';

test.each([
  ['Hello World', 'wor', true],
  ['red apple', 'app red', true],
  ['red apple', 'app blue', false],
  ['red apple', ' ', true],
  ['', 'a', false],
  ['a', '', false],
])('%j holds every word of %j: %s', (text, query, matches) => {
  expect(fuzzyMatch(text, query)).toBe(matches);
});

test('a broken pattern matches nothing', () => {
  expect(regexMatch('a(b', 'A.b')).toBe(true);
  expect(regexMatch('a(b', '(')).toBe(false);
});

test('tokens come kind by kind; a Vietnamese letter ends a Latin word', () => {
  const tokens = ['你', '好', 'xin', 'ch', 'o', 'abc', 'à', '2024'];
  expect(tokenize('Xin chào 你好 2024 abc')).toEqual(tokens);
  expect(tokenize('Đ')).toEqual(['đ']);
});

test('an index finds records by token and ranks them by their text', () => {
  const words = ['cd ab', 'ab cd', 'xab', 'AB', 'ef ab', ''].map((word) => ({ word, note: '!' }));
  const index = createSearchIndex(words, { extraFields: ['pinyin'] });
  const find = (query: string) => quickSearch(words, query, index).map(({ word }) => word);
  expect(find('ab')).toEqual(['AB', 'ab cd', 'cd ab', 'ef ab']);
  expect(find('!')).toEqual([]);
});

test('the first record of each id stays', () => {
  const records = [{ id: 1, word: 'a' }, { id: 1, word: 'b' }, { word: 'c' }, { id: '' }];
  expect(deduplicate(records)).toEqual([{ id: 1, word: 'a' }]);
  expect(deduplicate(undefined)).toEqual([]);
});

test('marked text is safe markup, with and without a query', () => {
  expect(highlightText('<b>a+B', 'b')).toBe(
    '&lt;<span class="highlight">b</span>&gt;a+<span class="highlight">B</span>',
  );
  expect(highlightText('<b>', '')).toBe('&lt;b&gt;');
});

test('lists are shown by pages or step by step', () => {
  const list = Array.from({ length: 45 }, (_, index) => index);
  expect(paginate(list, 3)).toMatchObject({ items: [40, 41, 42, 43, 44], totalPages: 3 });
  expect(incrementalLoad(list, 20)).toMatchObject({ hasMore: true, nextCount: 40 });
  expect(incrementalLoad(list, 40)).toMatchObject({ hasMore: false, nextCount: 45 });
});
