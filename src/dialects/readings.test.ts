// @vitest-environment jsdom
import { expect, it } from 'vitest';
import { annotate, findDialects, findReadings } from './readings';

const readings = [
  { hanzi: '行', yinbiao: 'xaŋ' },
  { hanzi: '行', yinbiao: 'ɕiŋ' },
  { hanzi: '𠮷', yinbiao: 'tɕi' },
  { hanzi: '人', yinbiao: '' },
];

it('reads a text character by character', () => {
  const text = annotate('行 人，\n𠮷', readings).map(({ yinbiao }) => yinbiao);
  expect(text).toEqual(['ɕiŋ', '?', '?', 'tɕi']);
});

it('finds readings by character and by sound', () => {
  expect(findReadings(readings, 'X')).toHaveLength(1);
  expect(findReadings(readings, '行')).toHaveLength(2);
});

it('finds dialects, and categories with all theirs', () => {
  const found = findDialects({ 吴语: ['苏州', '温州'], 粤语: ['广州'] }, ' 语 ');
  expect([found.dialects, found.categories.length]).toEqual([[], 2]);
  expect(findDialects({ 吴语: ['苏州'] }, '苏').dialects).toEqual([
    { category: '吴语', dialect: '苏州' },
  ]);
});
