// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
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

const unitOf = (unit: number) => {
  const node = { id: `node${unit}-1-1`, title: '1', type: 'book', icon: 'book' };
  const stage = { id: 's', title: 'S', description: 'D', nodes: [node] };
  return { id: `unit_${unit}`, title: 'U', description: 'D', stages: [stage] };
};
const wordsOf = (unit: number) => ({ words: [{ character: `word ${unit}` }] });

/** How many units the store has, and whether it gives their words. */
let store: { units: number; hasWords: boolean };
const numbers = () => Array.from({ length: store.units }, (_, index) => index + 1);
const failed = { ok: false, failed: true, code: -1, status: 0 };

beforeEach(() => {
  vi.mocked(callFunction).mockImplementation(async (_, data) =>
    'dataType' in data! && data.dataType === 'level'
      ? { ok: true, failed: false, code: 0, status: 200, data: { units: numbers().map(unitOf) } }
      : failed,
  );
  // The browser gives what it has kept to whoever doesn't ask for newer.
  let kept: object | undefined;
  vi.stubGlobal('fetch', async (_: string, { cache }: RequestInit) => {
    if (kept && cache !== 'no-cache') return Response.json(kept);
    if (!store.hasWords) throw new TypeError('Failed to fetch');
    kept = Object.fromEntries(numbers().map((unit) => [unit, wordsOf(unit)]));
    return Response.json(kept);
  });
});

const HALF_AN_HOUR = 1_800_000;

it('a course that has grown brings its words along, and until then the new level has none', async () => {
  vi.useFakeTimers();
  const words = async (unit: number) => (await levelWords('manchu', `node${unit}-1-1`))?.words;
  store = { units: 1, hasWords: true };
  await loadCourse('manchu');
  expect(await words(1)).toEqual(wordsOf(1).words);

  await vi.advanceTimersByTimeAsync(HALF_AN_HOUR);
  store = { units: 2, hasWords: false };
  expect(await loadCourse('manchu')).toHaveLength(2);
  expect(await words(2)).toBeUndefined();
  expect(await words(1)).toEqual(wordsOf(1).words);

  // The next look at the course brings them, also for a time without a network.
  store = { units: 2, hasWords: true };
  await loadCourse('manchu');
  await vi.advanceTimersByTimeAsync(0);
  store = { units: 2, hasWords: false };
  expect(await words(2)).toEqual(wordsOf(2).words);
  vi.useRealTimers();
  storage.remove('level_data_manchu');
});
