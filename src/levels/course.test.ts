// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { storage } from '@/platform/storage';
import { answered, calls, lost } from '@/platform/testing';
import { levelWords, loadCourse } from './course';

const stored = vi.hoisted(() => new Map<string, unknown>());
vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    get: async (key: string) => stored.get(key),
    set: async (key: string, value: unknown) => !!stored.set(key, value),
  },
}));
vi.mock('@/platform/cloud', () => ({ callFunction: vi.fn() }));
vi.mock('@/i18n', () => ({
  $t: (key: string) => key,
  t: String,
  getCurrentLanguage: () => 'zh-CN',
}));

/**
 * The course on the server: unit 18 with this many levels. Level 2 and later ones have words of
 * their own.
 */
let store: { levels: number; hasWords: boolean; isDead?: boolean };
const wordsOf = (name: string) => ({ words: [{ character: name }] });

function units() {
  const nodes = Array.from({ length: store.levels }, (_, index) => ({
    id: `node18-1-${index + 1}`,
    title: '1',
    type: 'book',
    icon: 'book',
  }));
  const stages = [{ id: 's', title: 'S', description: 'D', nodes }];
  return [{ id: 'unit_18', title: 'U', description: 'D', stages }];
}

beforeEach(() => {
  vi.useFakeTimers();
  stored.clear();
  storage.remove('level_data_tuyu');
  calls.mockImplementation(async (_, data) => {
    if (store.isDead) return new Promise(() => {});
    return data.dataType === 'level' ? answered({ data: { units: units() } }) : lost;
  });
  // Like the browser's cache: answers with the stored file, unless the request says `no-cache`.
  let kept: object | undefined;
  vi.stubGlobal('fetch', async (_: string, { cache }: RequestInit) => {
    if (kept && cache !== 'no-cache') return Response.json(kept);
    if (!store.hasWords) throw new TypeError('Failed to fetch');
    kept = { 18: wordsOf('unit'), ...(store.levels > 1 && { '18-1-2': wordsOf('new') }) };
    return Response.json(kept);
  });
});
afterEach(() => void vi.useRealTimers());

const HALF_AN_HOUR = 1_800_000;

/** The number of levels that the map shows. Waits until the fetches in the background are over. */
async function look(): Promise<number | undefined> {
  const [unit] = await loadCourse('tuyu');
  await vi.advanceTimersByTimeAsync(0);
  return unit?.stages[0]?.nodes.length;
}
const words = async (level: number) => (await levelWords('tuyu', `node18-1-${level}`))?.words;

it('a course with new levels shows once their words are here, and the former course until then', async () => {
  store = { levels: 1, hasWords: true };
  expect(await look()).toBe(1);
  expect(await words(1)).toEqual(wordsOf('unit').words);

  await vi.advanceTimersByTimeAsync(HALF_AN_HOUR);
  store = { levels: 2, hasWords: false };
  expect([await look(), await look()]).toEqual([1, 1]);
  expect(await words(1)).toEqual(wordsOf('unit').words);

  store = { levels: 2, hasWords: true };
  expect([await look(), await look()]).toEqual([1, 2]);
  store = { levels: 2, hasWords: false };
  expect(await words(2)).toEqual(wordsOf('new').words);
});

it('words that are older than the levels are not used for them', async () => {
  store = { levels: 1, hasWords: true };
  expect(await words(1)).toEqual(wordsOf('unit').words);
  store = { levels: 2, hasWords: false };
  expect(await look()).toBe(2);
  expect(await words(2)).toBeUndefined();
  store = { levels: 2, hasWords: true };
  expect(await words(2)).toEqual(wordsOf('new').words);
});

it('a course on the device opens at once while the server is silent', async () => {
  store = { levels: 1, hasWords: true };
  await look();
  await vi.advanceTimersByTimeAsync(HALF_AN_HOUR);
  store = { levels: 1, hasWords: false, isDead: true };
  expect(await look()).toBe(1);
});
