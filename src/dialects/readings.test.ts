// @vitest-environment jsdom
import { expect, it } from 'vitest';
import { annotate, findDialects, findReadings } from './readings';

/**
 * 行 has two readings, of which the later one wins; 𠮷 takes two UTF-16 units, so splitting by unit
 * would break it; 人 is listed without a reading and counts as unknown.
 */
const readings = [
  { hanzi: '行', yinbiao: 'xaŋ' },
  { hanzi: '行', yinbiao: 'ɕiŋ' },
  { hanzi: '𠮷', yinbiao: 'tɕi' },
  { hanzi: '人', yinbiao: '' },
];

it('reads a text character by character', () => {
  const text = annotate('行 人，\n𠮷1', readings).map(({ yinbiao }) => yinbiao);
  expect(text).toEqual(['ɕiŋ', '?', '，', 'tɕi', '?']);
});

/** Pairs of characters with the same form today; `words` tells when the second one is meant. */
const together = [
  { hanzi: '发', forms: '發', yinbiao: 'fa⁵⁵' },
  { hanzi: '发', forms: '髮', words: '头发 白发', yinbiao: 'fa²¹⁴' },
  { hanzi: '折', yinbiao: 'tʂɤ³⁵' },
  { hanzi: '折', forms: '摺', words: '存折', yinbiao: '' },
  { hanzi: '只', yinbiao: 'tʂʅ²¹⁴' },
  { hanzi: '只', forms: '隻', words: '…一只 …二只 …千只', yinbiao: 'tʂʅ⁵⁵' },
];

// In "发白\n发" the line break is dropped first, so 白发 is found across it. In "折存折摺" the word 存折
// picks the entry without a reading, which gives "?" and doesn't fall back to tʂɤ³⁵. In "唯一只有" 一只
// doesn't end at a word boundary, so the plain reading of 只 stays.
it.each([
  ['出发', '? fa⁵⁵'],
  ['剪头发', '? ? fa²¹⁴'],
  ['发白\n发', 'fa⁵⁵ ? fa²¹⁴'],
  ['街头发现', '? ? fa⁵⁵ ?'],
  ['發髮', 'fa⁵⁵ fa²¹⁴'],
  ['折存折摺', 'tʂɤ³⁵ ? ? ?'],
  ['另一只', '? ? tʂʅ⁵⁵'],
  ['十二只', '? ? tʂʅ⁵⁵'],
  ['一千只羊', '? ? tʂʅ⁵⁵ ?'],
  ['唯一只有', '? ? tʂʅ²¹⁴ ?'],
])('reads a character as the word around it wants: %s', (text, expected) => {
  const found = annotate(text, together).map(({ yinbiao }) => yinbiao);
  expect(found.join(' ')).toBe(expected);
});

it('finds readings by character, in any of its forms, and by sound', () => {
  expect(findReadings(readings, 'X')).toHaveLength(1);
  expect(findReadings(readings, '行')).toHaveLength(2);
  expect(findReadings(together, '發')).toHaveLength(1);
  // Typed digits match the raised tone numbers, so fa²¹⁴ isn't found.
  expect(findReadings(together, 'fa55')).toHaveLength(1);
});

/**
 * Without characters, a match can come only from the sound.
 */
const sounds = ['ʂʅ³⁵', 'sɿ⁵¹', 'ʨia⁵⁵', 'ʨʰi⁵⁵', 'ʦan²¹⁴', 'kuŋ⁵⁵'].map((yinbiao) => ({
  hanzi: '',
  yinbiao,
}));

// Signs such as ʦ and ʨ are spelled out before comparing, which is why "s" also finds ʦan²¹⁴ and
// "tɕia" finds ʨia⁵⁵.
it.each([
  ['ʂ', 'ʂʅ³⁵'],
  ['kü', 'kuŋ⁵⁵'],
  ['ʂi', 'ʂʅ³⁵'],
  ['s', 'ʂʅ³⁵ sɿ⁵¹ ʦan²¹⁴'],
  ['tɕia', 'ʨia⁵⁵'],
  ['tɕ', 'ʨia⁵⁵ ʨʰi⁵⁵'],
  ['ʰ', 'ʨʰi⁵⁵'],
  ['TS', 'ʦan²¹⁴'],
  ['ung', 'kuŋ⁵⁵'],
  ['ŋ˥', 'kuŋ⁵⁵'],
  ['ɡ', 'kuŋ⁵⁵'],
])('a phonetic sign finds only itself, a letter also the signs like it: %s', (typed, found) => {
  expect(findReadings(sounds, typed).map(({ yinbiao }) => yinbiao)).toEqual(found.split(' '));
});

it('finds dialects, and categories with all theirs', () => {
  // The blanks around the query are trimmed, and a category that matches doesn't add its dialects
  // to `dialects`.
  const found = findDialects({ 吴语: ['苏州', '温州'], 粤语: ['广州'] }, ' 语 ');
  expect([found.dialects, found.categories.length]).toEqual([[], 2]);
  expect(findDialects({ 吴语: ['苏州'] }, '苏').dialects).toEqual([
    { category: '吴语', dialect: '苏州' },
  ]);
  // Accents and capitals don't count in names either.
  expect(findDialects({ 官话: ['Pékin'] }, 'pekin').dialects).toHaveLength(1);
});
