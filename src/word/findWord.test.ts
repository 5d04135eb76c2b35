/*
 * Looks words up in Tibetan rows that take the place of the loaded vocabularies. The faked loader
 * reads `files` at each call, so a test can swap a list between two lookups. An empty `cards` or
 * `details`, or an undefined `further`, plays a vocabulary that didn't load, which `findWord` must
 * tell from one that lacks the word.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { getLanguage, toWord } from '@/languages';
import type { Row } from '@/text/record';
import type { DictOptions } from '@/vocabulary/load';
import { findMore, findWord } from './findWord';

const water = { word: 'ཆུ', definition: '水' };
const river = { word: 'ཆུ', definition: '河' };
const details = { word: 'ཆུ', definition: '❶水，无色无味的液体。❷河流的总称。' };

const files = vi.hoisted((): { cards: Row[]; details: Row[]; further?: Row[] } => ({
  cards: [],
  details: [],
}));
vi.mock('@/vocabulary/load', () => ({
  loadFurther: async () => files.further,
  loadDictData: async (_: string, { source }: DictOptions) =>
    source?.endsWith('大辞典.json') ? files.details : files.cards,
}));

const language = getLanguage('zangyu');

beforeEach(() => {
  files.cards = [water, { word: 'མེ', definition: '火' }, river];
  files.details = [details];
  files.further = [];
});

it('a tapped word gets its other rows and its details', async () => {
  const { fullData } = toWord(language, water);
  expect(await findMore(language, 'ཆུ', fullData)).toEqual([river, details]);
  const listed = { word: 'ཆུ', definitions: [{ definition: '河流' }] };
  // `water` equals the handed-over record in all its cells, so it is left out of the details as
  // well as of the cards.
  files.details = [water, listed];
  expect(await findMore(language, 'ཆུ', fullData)).toEqual([river, listed]);
});

it('a word without a record is looked up in the details first', async () => {
  expect(await findWord(language, 'ཆུ')).toEqual([details]);
  expect(await findWord(language, 'མེ')).toEqual([{ word: 'མེ', definition: '火' }]);
  expect(await findWord(language, 'ང')).toEqual([]);
  // The word may now be in the details that didn't come, so the answer changes from empty to
  // undefined.
  files.details = [];
  expect(await findWord(language, 'ང')).toBeUndefined();
});

it('a word is also looked up among those that no card has, or may be there when they didn’t come', async () => {
  const spring = { word: 'ཆུ', definition: '泉' };
  const pus = { word: 'རྣག', definition: '脓' };
  files.further = [spring, pus];
  expect(await findWord(language, 'རྣག')).toEqual([pus]);
  expect(await findMore(language, 'ཆུ', toWord(language, water).fullData)).toEqual([
    river,
    spring,
    details,
  ]);
  files.further = undefined;
  // Further words that didn't come matter only to a word that the cards lack: མེ is found there
  // and returned.
  expect(await findWord(language, 'རྣག')).toBeUndefined();
  expect(await findWord(language, 'མེ')).toHaveLength(1);
});
