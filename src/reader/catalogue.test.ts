import { expect, it } from 'vitest';
import { compareByPinyin, findBooks } from './catalogue';

const shelf = ['《中庸》', '大学', '道德经 10', '道德经 9', 'Daxue 大学'].map((title) => ({
  id: title,
  title,
  url: '',
}));

it.each([
  ['学', ['大学', 'Daxue 大学']],
  [' DAXUE ', ['Daxue 大学']],
  ['经', ['道德经 9', '道德经 10']],
  ['  ', []],
])('finds %j in titles, in the order of their sounds', (keyword, titles) => {
  expect(findBooks(shelf, keyword).map(({ title }) => title)).toEqual(titles);
});

it('leaves brackets out when it compares titles', () => {
  expect(compareByPinyin('《大学》', '大学')).toBe(0);
  expect(compareByPinyin('《中庸》', '大学')).toBeGreaterThan(0);
});
