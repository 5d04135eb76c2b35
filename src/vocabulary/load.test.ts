import { beforeEach, expect, test, vi } from 'vitest';
import { loadDictData, rowsOf, whyNoWords } from './load';

const { stored, fetched } = vi.hoisted(() => ({
  stored: new Map<string, unknown>(),
  fetched: { status: 0, body: '' },
}));

vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    get: async (key: string) => stored.get(key),
    set: async (key: string, value: unknown) => void stored.set(key, value),
  },
}));
vi.mock('@/i18n', () => ({ $t: (key: string) => key }));
vi.mock('@/platform/network', () => ({ isOnline: () => true }));
vi.mock('@/platform/http', () => ({ http: { text: async () => fetched } }));

const answer = (status: number, body: string) => Object.assign(fetched, { status, body });

beforeEach(() => stored.clear());

const rows = [{ word: 'a' }, { word: 'b' }];

test.each([
  ['a list', rows, rows],
  ['a record that holds it', { total: 2, entries: rows }, rows],
  ['records by number', { 0: rows[0], 1: rows[1] }, rows],
  ['records by number in a record', { characters: { 1: rows[0], 2: rows[1] } }, rows],
  ['lists of records', { a: [rows[0]], b: [rows[1]] }, rows],
  ['a single row', { word: 'a' }, [{ word: 'a' }]],
  ['nothing', {}, []],
  ['no record', 'text', []],
])('a word list can be %s', (_, data, list) => {
  expect(rowsOf(data)).toEqual(list);
});

test('a vocabulary is fetched once, then read from its copy', async () => {
  answer(200, 'word\na');
  expect(await loadDictData('nushu')).toEqual([{ word: 'a' }]);
  answer(200, 'word\nb');
  expect(await loadDictData('nushu')).toEqual([{ word: 'a' }]);
  expect(await loadDictData('nushu', { force: true })).toEqual([{ word: 'b' }]);
  expect(await loadDictData('nushu')).toEqual([{ word: 'b' }]);
});

test('a copy serves at once, and a newer one the next time', async () => {
  answer(200, 'word\na');
  const onNewer = vi.fn();
  const open = () => loadDictData('nushu', { maxAge: 0, onNewer });
  await open();
  expect(await open()).toEqual([{ word: 'a' }]);
  answer(200, 'word\nb');
  expect(await open()).toEqual([{ word: 'a' }]);
  await vi.waitFor(() => expect(onNewer.mock.calls).toEqual([[[{ word: 'b' }]]]));
  expect(await open()).toEqual([{ word: 'b' }]);
});

test.each([
  ['no network', 'nushu', 0, ''],
  ['a missing file', 'nushu', 404, 'word\nNot found'],
  ['a file without words', 'nushu', 200, 'word\n'],
  ['broken JSON', 'jingpoyu', 200, '[{"word": "b"'],
])('%s: the copy stays', async (_, code, status, body) => {
  answer(200, code === 'jingpoyu' ? '[{"word": "a"}]' : 'word\na');
  await loadDictData(code);
  answer(status, body);
  expect(await loadDictData(code, { force: true })).toEqual([]);
  expect(await loadDictData(code)).toEqual([{ word: 'a' }]);
  stored.clear();
  expect(await loadDictData(code)).toEqual([]);
});

test.each([
  ['its own file isn’t there', 404, '', undefined, 'loadFailed\na.csv'],
  ['a store may do without the file', 404, '', 'noWordsYet', 'noWordsYet'],
  ['the file holds none', 200, 'word\n', 'noWordsYet', 'loadFailed\na.csv'],
  ['they stand in unknown columns', 200, 'x\ny', 'noWordsYet', 'loadFailed\na.csv'],
])('there are no words: %s', async (_, status, body, none, text) => {
  answer(status, body);
  await loadDictData('yangwen', { source: 'a.csv' });
  expect(whyNoWords('yangwen', ['a.csv'], none)).toBe(text);
});
