/*
 * Checks how the feedback form is prefilled from its address, which types it offers, and how
 * source pages are named.
 */
import { expect, it } from 'vitest';
import { setLanguage } from '@/i18n';
import { availableTypes, openingOf, sourcePageName } from './feedback';

it('the form takes over the word or level from its address', () => {
  const word = openingOf({ type: 'word', word: '%E5%A5%B3', language: 'nushu', wordInfo: 'a%0Ab' });
  expect(word).toMatchObject({
    presetType: 'word',
    sourcePage: '',
    wordInfo: { word: '女', language: 'nushu', content: '', detailInfo: 'a\nb' },
  });
  // A lone percent sign is no valid escape and must come through unchanged. The unit falls back to
  // unitIndex, where the string '0' counts as given.
  const level = openingOf({ type: 'level', nodeId: '50%', unitIndex: '0' });
  expect(level.levelInfo).toMatchObject({ nodeId: '50%', unitId: '0', detailInfo: '' });
});

// An empty or unknown preset has no entry to leave out, so all four types stay.
it.each([
  ['word', ['word', 'function', 'other']],
  ['level', ['level', 'function', 'other']],
  ['', ['word', 'level', 'function', 'other']],
  ['else', ['word', 'level', 'function', 'other']],
])('a form opened for "%s" offers the types %j', (preset, types) => {
  expect(Object.keys(availableTypes(preset))).toEqual(types);
});

it.each([
  ['wordDetailPage', 'Word details screen'],
  ['单词详情页', '单词详情页'],
  ['delete', 'delete'],
])('a reader of English sees the source page "%s" as "%s"', async (page, name) => {
  await setLanguage('en');
  expect(sourcePageName(page)).toBe(name);
});
