import { expect, test } from 'vitest';
import { highlightMatch, highlightMatchCjk } from './highlight';

/** Marks the hits with brackets. */
const marked = (segments: ReturnType<typeof highlightMatch>) =>
  segments.map(({ text, highlight }) => (highlight ? `[${text}]` : text)).join('');

test.each([
  ['Banana', 'an', 'B[an][an]a'],
  ['Banana', ' AN ', 'B[an][an]a'],
  ['a+b (c)', '+', 'a[+]b (c)'],
  ['𛆁𛈬', '𛈬', '𛆁[𛈬]'],
  ['abc', 'x', 'abc'],
  ['abc', '  ', 'abc'],
  [undefined, 'a', ''],
])('%s, %s', (text, query, result) => {
  expect(marked(highlightMatch(text, query))).toBe(result);
});

test.each([
  ['사과 apple', 'APP', '사과 apple'],
  ['中apple', 'app', '中[app]le'],
  ['Anan', 'an', '[An]an'],
  ['苹果 apple', 'pp', '苹果 apple'],
  ['人人都说', '人', '[人人]都说'],
  ['새 사과', '사', '새 [사]과'],
  ['a', ' ', 'a'],
])('in Korean and Manchu lists: %s, %s', (text, query, result) => {
  expect(marked(highlightMatchCjk(text, query))).toBe(result);
});

test('a text without hits is one segment', () => {
  expect(highlightMatch('', 'a')).toEqual([{ text: '', highlight: false }]);
  expect(highlightMatch('abc', 'x')).toEqual([{ text: 'abc', highlight: false }]);
});
