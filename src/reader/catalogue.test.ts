/*
 * Checks the search and the order of books; titles, names and keywords are compared without
 * brackets, quotation marks and spaces.
 */
import { expect, it } from 'vitest';
import { compareByPinyin, findBooks, type BookEntry } from './catalogue';

/**
 * 10 stands before 9 here, so the sorted results prove that numbers compare by value.
 */
const shelf = ['《中庸》', '大学', '道德经 10', '道德经 9', 'Daxue 大学'].map((title) => ({
  id: title,
  title,
  url: '',
}));

// The blank keyword shrinks to '', which any title includes, so all five books come back.
it.each([
  ['学', ['大学', 'Daxue 大学']],
  [' DAXUE ', ['Daxue 大学']],
  ['经', ['道德经 9', '道德经 10']],
  ['《大学》', ['大学', 'Daxue 大学']],
  ['「大学」', ['大学', 'Daxue 大学']],
  ['〈大学〉', ['大学', 'Daxue 大学']],
  ['‘大学’', ['大学', 'Daxue 大学']],
  ['zhongyong', ['《中庸》']],
  ['the MEAN', ['《中庸》']],
  ['  ', ['大学', '道德经 9', '道德经 10', '《中庸》', 'Daxue 大学']],
])('finds %j in titles and names, and sorts the books by pinyin', (keyword, titles) => {
  const namesOf = ({ title }: BookEntry) =>
    title === '《中庸》' ? ['zhong yong', 'Doctrine of the Mean'] : [];
  expect(findBooks(shelf, keyword, namesOf).map(({ title }) => title)).toEqual(titles);
});

it('leaves brackets out when it compares titles', () => {
  expect(compareByPinyin('《大学》', '大学')).toBe(0);
  expect(compareByPinyin('《中庸》', '大学')).toBeGreaterThan(0);
});
