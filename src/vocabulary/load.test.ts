import type { TextKey } from '@/i18n';
import { beforeEach, expect, test, vi } from 'vitest';
import { readGlyphs } from '@/languages/naxi';
import { loadDictData, loadFurther, openVocabulary, whyNoWords } from './load';

const stored = vi.hoisted(() => new Map<string, unknown>());

vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    get: async (key: string) => stored.get(key),
    set: async (key: string, value: unknown) => void stored.set(key, value),
    remove: async (key: string) => void stored.delete(key),
  },
}));
vi.mock('@/i18n', () => ({ $t: (key: string) => key }));
vi.mock('@/platform/network', () => ({ isOnline: () => true }));

/** Status 0 is a line on which nobody answers. */
const answer = (status: number, body: string) =>
  vi.stubGlobal('fetch', async () => {
    if (status === 0) throw new TypeError('Failed to fetch');
    return new Response(body, { status });
  });

beforeEach(() => stored.clear());

test.each([
  ['huyu', 'word,phonetic,meaning\n"一","iq","6" 管子"', { phonetic: 'iq', meaning: '6" 管子' }],
  ['ningbohua', '"词语","读音","解释"\n"一","iq","1"', { pronunciation: 'iq', definition: '1' }],
  ['ningbohua', '宁波话词典\n"一","iq","1"', { pronunciation: 'iq', definition: '1' }],
  ['ningbohua', '释义,拼音,word\n1,iq,一', { 拼音: 'iq', 释义: '1' }],
  [
    'yiwen',
    '嶷文,方言,音标,普通话,用法,英文,备注\n一,2,3,4,5,6,7',
    { dialect: '2', phonetic: '3', mandarin: '4', usage: '5', english: '6', 备注: '7' },
  ],
  ['yiwen', 'word,phonetic,mandarin\n一,3,4', { phonetic: '3', mandarin: '4' }],
])('reads a file of %s: %j', async (code, text, row) => {
  answer(200, `${text}\n二`);
  const [first, second] = await loadDictData(code);
  expect(first).toEqual({ word: '一', ...row });
  expect(Object.values(second ?? {})).toContain('二');
});

test('takes the columns of a word out of a record of its own', async () => {
  answer(200, '[{"word":"渃","meaning":"","fullData":{"越南语":"nước","释义":"水"}}]');
  expect(await loadDictData('hannom', { source: 'words.json' })).toEqual([
    { word: '渃', 越南语: 'nước', 释义: '水' },
  ]);
});

test('a vocabulary is fetched once, then read from its copy', async () => {
  answer(200, 'word\na');
  expect(await loadDictData('nushu')).toEqual([{ word: 'a' }]);
  answer(200, 'word\nb');
  expect(await loadDictData('nushu')).toEqual([{ word: 'a' }]);
  expect(await loadDictData('nushu', { force: true })).toEqual([{ word: 'b' }]);
  expect(await loadDictData('nushu')).toEqual([{ word: 'b' }]);
});

test('further words go when the store has them no longer, and are missing only where they didn’t come', async () => {
  answer(200, 'word\na');
  expect(await loadFurther('huyu', 0)).toEqual([{ word: 'a' }]);
  answer(404, '');
  expect(await loadFurther('huyu', 0)).toEqual([{ word: 'a' }]);
  await vi.waitFor(() => expect(stored.has('huyu_further')).toBe(false));
  expect(await loadFurther('huyu', 0)).toEqual([]);
  for (const [status, body] of [
    [0, ''],
    [500, ''],
    [200, '<!doctype html><title>Sign in</title>'],
  ] as const) {
    answer(status, body);
    expect(await loadFurther('huyu', 0), String(status)).toBeUndefined();
  }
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
  ['a page that asks for a sign-in', 'nushu', 200, '\uFEFF\n <!DOCTYPE html>\n<p>Hotel, bar</p>'],
  ['a store’s own page', 'nushu', 200, '<HTML lang="en">\n<body>Store</body>'],
  ['a page in XML', 'nushu', 200, '<?xml version="1.0"?><!DOCTYPE html>\n<p>Store</p>'],
  ['a page behind a remark', 'nushu', 200, '<!-- Hotel -->\n<html>\n<svg></svg>'],
  ['a page without a beginning', 'nushu', 200, '<script>\nlocation = "/"</script>'],
])('%s: the copy stays', async (_, code, status, body) => {
  answer(200, code === 'jingpoyu' ? '[{"word": "a"}]' : 'word\na');
  await loadDictData(code);
  answer(status, body);
  expect(await loadDictData(code, { force: true })).toEqual([]);
  expect(await loadDictData(code)).toEqual([{ word: 'a' }]);
  stored.clear();
  expect(await loadDictData(code)).toEqual([]);
});

test('a page that was once kept as words makes room for them', async () => {
  stored.set('lang_registry_dict_nushu', '<html>\n<body>\n</body>');
  answer(200, 'word\na');
  expect(await loadDictData('nushu')).toEqual([{ word: 'a' }]);
  answer(200, '<html>\n<body>\n</body>');
  expect((await openVocabulary('nushu')).size).toBe(0);
});

test('a list that is a table of a page is read out of it', async () => {
  answer(200, `<html><body><table><tr>${'<td>U+F01</td>'.repeat(7)}</tr></table></body></html>`);
  const options = { source: 'glyphs.txt', read: readGlyphs };
  expect(await loadDictData('naxi', options)).toMatchObject([{ unicode: 'U+F01' }]);
});

test.each<[string, number, string, TextKey | undefined, string]>([
  ['its own file isn’t there', 404, '', undefined, 'loadFailed\na.csv'],
  ['a store may do without the file', 404, '', 'noWordsYet', 'noWordsYet'],
  ['the file holds none yet', 200, 'word\n', 'noWordsYet', 'noWordsYet'],
  ['its own file holds none', 200, 'word\n', undefined, 'loadFailed\na.csv'],
  ['they stand in unknown columns', 200, 'x\ny', 'noWordsYet', 'loadFailed\na.csv'],
  ['a web page comes', 200, '<p>\nHotel', 'noWordsYet', 'loadingFailedCheckNetwork\na.csv'],
  ['nobody answers', 0, '', 'noWordsYet', 'loadingFailedCheckNetwork'],
  ['a proxy finds no server', 502, 'Bad gateway', 'noWordsYet', 'loadingFailedCheckNetwork'],
])('there are no words: %s', async (_, status, body, none, text) => {
  answer(status, body);
  await loadDictData('yangwen', { source: 'a.csv' });
  expect(whyNoWords('yangwen', ['a.csv'], none)).toBe(text);
});

test('nobody answers for a vocabulary that only the backend has', async () => {
  expect(await loadDictData('chaozhouhua')).toEqual([]);
  expect(whyNoWords('chaozhouhua', [undefined])).toBe('loadingFailedCheckNetwork');
});
