import { beforeEach, expect, it, vi } from 'vitest';
import { http } from '@/platform/http';
import type { SinicizationMap } from './sinicization';
import { readWorkFile, renewCopy, saveMap, sendWhenPossible } from './workFile';

const device = new Map<string, unknown>();
vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    get: async (key: string) => device.get(key),
    set: async (key: string, value: unknown) => Boolean(device.set(key, value)),
    update: async (key: string, change: (stored?: unknown) => unknown) =>
      Boolean(device.set(key, change(device.get(key)))),
  },
}));
vi.mock('@/platform/network', () => ({ onNetworkChange: () => () => {} }));
vi.mock('@/i18n', () => ({ $t: (key: string) => key }));

/** What each call has sent, and what the server answers to a word. */
const sent: SinicizationMap[] = [];
let answerTo: (words: string[]) => object | undefined;
/** The shared file as others have it. */
let file: SinicizationMap = {};
vi.stubGlobal('fetch', async () => new Response(JSON.stringify(file)));
vi.spyOn(http, 'post').mockImplementation(async (_url, body) => {
  const { wordData } = JSON.parse(String(body));
  const result = answerTo(Object.keys(wordData));
  if (!result) return { status: 0, body: null };
  sent.push(wordData);
  return { status: 200, body: { result } };
});

const shared = Object.fromEntries(
  Array.from({ length: 1000 }, (_, n) => [`w${n}`, { 汉化: '字', 释义: '词' }]),
);
const unsent = () => device.get('unsentWords');

beforeEach(() => {
  device.clear();
  sent.length = 0;
});

it('sends what was typed and no more, and later what a lost network has left', async () => {
  answerTo = () => undefined;
  expect(await saveMap(shared, 'w1', '甲 / 乙')).toMatchObject({ isKept: true, isShared: false });
  answerTo = () => ({ code: 0 });
  expect(await saveMap(shared, 'w2', '丙')).toMatchObject({ isShared: true });
  await vi.waitFor(() => expect(unsent()).toEqual({}));
  expect(sent).toEqual([{ w2: { 汉化: '丙' } }, { w1: { 汉化: '甲 / 乙' } }]);
});

it('speaks of the word that was saved, whatever is still refused of others', async () => {
  answerTo = (words) => (words.includes('w1') ? { code: 429, message: 'later' } : { code: 0 });
  const many = '一 / 二 / 三 / 四 / 五 / 六';
  expect(await saveMap(shared, 'w1', many)).toMatchObject({ isShared: false, message: 'later' });
  expect(await saveMap(shared, 'w2', '丙')).toMatchObject({ isShared: true });
  await vi.waitFor(() => expect(sent).toHaveLength(3));
  expect(unsent()).toEqual({ w1: { 汉化: many } });

  answerTo = () => ({ code: 403, refused: [{ word: 'w1', part: '一' }] });
  sendWhenPossible();
  await vi.waitFor(() => expect(unsent()).toEqual({}));
});

it('follows what has gone from the shared file, and keeps what only this device has', async () => {
  const read = async () => {
    const { map = {} } = await readWorkFile();
    await renewCopy(map);
    return Object.values(map).map(({ 汉化: written }) => written);
  };
  file = { w1: { 汉化: '甲 / 乱' }, w2: {}, w3: {} };
  const copy = { ...file, w2: { 汉化: '丑' }, w3: { 汉化: '丙' } };
  answerTo = () => ({ code: 403, refused: [{ word: 'w2', part: '丑' }] });
  await saveMap(copy, 'w2', '丑');
  answerTo = () => undefined;
  await saveMap(copy, 'w3', '丙');
  expect(await read()).toEqual(['甲 / 乱', '丑', '丙']);
  file = { ...file, w1: { 汉化: '甲' } };
  expect(await read()).toEqual(['甲', '丑', '丙']);
});
