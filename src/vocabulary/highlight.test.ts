import { expect, test } from 'vitest';
import { highlightMatch } from './highlight';

/** Marks the hits with brackets. */
const marked = (text: unknown, query: string) =>
  highlightMatch(text, query)
    .map((segment) => (segment.highlight ? `[${segment.text}]` : segment.text))
    .join('');

test.each([
  ['Banana', 'an', 'B[an][an]a'],
  ['Banana', ' AN ', 'B[an][an]a'],
  ['a+b (c)', '+', 'a[+]b (c)'],
  ['𛆁𛈬', '𛈬', '𛆁[𛈬]'],
  ['abc', 'x', 'abc'],
  ['abc', '  ', 'abc'],
  [undefined, 'a', ''],
])('%s, %s', (text, query, result) => {
  expect(marked(text, query)).toBe(result);
});

test('a text without hits is one segment', () => {
  expect(highlightMatch('', 'a')).toEqual([{ text: '', highlight: false }]);
  expect(highlightMatch('abc', 'x')).toEqual([{ text: 'abc', highlight: false }]);
});
