import { beforeAll, expect, test } from 'vitest';
import { loadHanzi } from './hanzi';
import { highlightBeginning, highlightMatch, highlightMatchCjk } from './highlight';
import { inOneSpelling } from './vietnamese';

beforeAll(loadHanzi);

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
  // In another way of writing: marks, simplified and traditional characters, raised digits.
  ['汉字 nǚshū', 'nushu', '汉字 [nǚshū]'],
  ['说漢字', '汉字', '说[漢字]'],
  ['说汉字', '漢字', '说[汉字]'],
  ['ti³⁵ti', 'ti35', '[ti³⁵]ti'],
  ['e\u0301te\u0301', 'te', 'e\u0301[te\u0301]'],
  ['ʨhaŋ', 'n', 'ʨha[ŋ]'],
  // Readings typed without their tone numbers, or without the blanks behind them.
  ['jat1 nei5 hou2 aa3', 'nei hou', 'jat1 [nei5 hou2] aa3'],
  ['nei5 hou2', 'neihou', '[nei5 hou2]'],
  ['nei5 hou2', 'nei5hou2', '[nei5 hou2]'],
  ['nei5 hou2', 'nei4hou2', 'nei5 hou2'],
  ['baa4 baa1', 'baba', '[baa4 baa1]'],
  ['ba1', 'baa', 'ba1'],
  ['where?', '¿where?', '[where]?'],
  ['nei5 hou2', 'ei hou', 'nei5 hou2'],
  ['zai7 huê2', 'zai hue', '[zai7 huê2]'],
  ['nɒ²⁴₂₂nɒ²⁴₂₁', 'na na', '[nɒ²⁴₂₂nɒ²⁴₂₁]'],
  ["'phag pa la", 'phagpa', "'[phag pa] la"],
  ['no time', 'not', 'no time'],
  // A pattern with several ways through the digits would take minutes.
  [`a${'1'.repeat(200)}`, 'a 1 1 1 1 1 1 1 1 b', `a${'1'.repeat(200)}`],
  ['Straße', 's', '[S]tra[ß]e'],
  ['पानी, पान', 'पान', '[पानी], [पान]'],
  ['تخم\u200Cمرغ', 'تخم مرغ', '[تخم\u200Cمرغ]'],
  ['nǚ', 'nv', '[nǚ]'],
])('%s, %s', (text, query, result) => {
  expect(marked(highlightMatch(text, query))).toBe(result);
});

test('texts are compared in one spelling', () => {
  expect(marked(highlightMatch('nước Mỹ, hòa', 'mĩ', inOneSpelling))).toBe('nước [Mỹ], hòa');
  expect(marked(highlightMatch('zʮ²⁴dʏ²⁴', 'zʮ dy', inOneSpelling))).toBe('[zʮ²⁴dʏ²⁴]');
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
  for (const query of ['x', 'hai '.repeat(5000)]) {
    expect(highlightMatch('abc', query)).toEqual([{ text: 'abc', highlight: false }]);
  }
});

test.each([
  [['학교', 'school'], '학교에서', ['[학교]', 'school']],
  [['가다', 'to go'], '갔어요', ['[가]다', 'to go']],
  [['بالا', 'child'], 'بالىلار', ['[بال]ا', 'child']],
  [['狗', 'dog; Hund'], 'Hunde', ['狗', 'dog; [Hund]']],
  [['би', 'I'], 'надад', ['би', 'I']],
  [['a', 'of the same'], 'animals', ['a', 'of the same']],
])('%j: "%s" marks the words that begin so', (texts, query, expected) => {
  expect(highlightBeginning(texts, query).map(marked)).toEqual(expected);
});
