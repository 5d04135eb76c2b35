/*
 * Runs `loadTables` on a fake clock, with a Map as the device's cache and set answers for the
 * content file and the cloud function. `answer` decides what both of them give, and the Map
 * carries the kept tables and their time from one load to the next within a test. Moving the clock
 * ages the copies and also lets writes in the background land.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { http } from '@/platform/http';
import { answered, calls, lost } from '@/platform/testing';
import { loadTables } from './storedTables';

const stored = new Map<string, unknown>();
vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    get: async (key: string) => stored.get(key),
    set: async (key: string, value: unknown) => !!stored.set(key, value),
  },
}));
vi.mock('@/platform/http', () => ({ http: { json: vi.fn() } }));
vi.mock('@/platform/cloud', () => ({ callFunction: vi.fn() }));

const DAY = 86_400_000;
const call = ['vocabService', { action: 'getNushuMapping' }] as const;
const sources = [{ key: 'signs', file: 'signs.json', call }];
const answer = (file: object | null, cloud?: object) => {
  // With 404 `fetchTable` goes on to the cloud function; status 0 could end it there.
  vi.mocked(http.json).mockResolvedValue({ status: file ? 200 : 404, body: file });
  calls.mockResolvedValue(cloud ? answered({ data: cloud }) : lost);
};

beforeEach(() => {
  vi.useFakeTimers({ now: 100 * DAY });
  stored.clear();
});
afterEach(() => void vi.useRealTimers());

it('asks the file, then the backend, and keeps what came for a week', async () => {
  answer(null, { a: 1 });
  expect(await loadTables(sources, 'time')).toEqual({ tables: [{ a: 1 }], isOld: false });
  await vi.advanceTimersByTimeAsync(7 * DAY - 1);
  answer({ a: 2 });
  expect((await loadTables(sources, 'time'))?.tables).toEqual([{ a: 1 }]);
  await vi.advanceTimersByTimeAsync(1);
  // At exactly 7 days the copy counts as old: it is still served, while { a: 2 } is fetched behind
  // it for the next load.
  expect((await loadTables(sources, 'time'))?.tables).toEqual([{ a: 1 }]);
  await vi.advanceTimersByTimeAsync(1);
  expect((await loadTables(sources, 'time'))?.tables).toEqual([{ a: 2 }]);
});

it('takes an old copy without a network, and without one gives nothing', async () => {
  answer(null);
  expect(await loadTables(sources, 'time')).toBeUndefined();
  // The time is day 1 and the clock stands at day 100, so the copy is 99 days old.
  stored.set('signs', { a: 1 }).set('time', DAY);
  expect(await loadTables(sources, 'time')).toEqual({ tables: [{ a: 1 }], isOld: true });
});

it('asks no server for a table whose file it couldn’t give', async () => {
  answer(null, { a: 1 });
  // The backend would still give { a: 1 }, so the result is undefined only if it isn't asked.
  vi.mocked(http.json).mockResolvedValue({ status: 0, body: null });
  calls.mockClear();
  expect(await loadTables(sources, 'time')).toBeUndefined();
  expect(calls).not.toHaveBeenCalled();
});

it('two calls at once share one request, and both get its refusal', async () => {
  answer(null);
  calls.mockResolvedValue({
    ok: false,
    failed: false,
    code: 403,
    status: 200,
    message: 'no',
  });
  vi.mocked(http.json).mockClear();
  const told: string[] = [];
  const load = () =>
    loadTables(sources, 'time', { onRefusal: ({ message = '' }) => told.push(message) });
  expect(await Promise.all([load(), load()])).toEqual([undefined, undefined]);
  expect(http.json).toHaveBeenCalledOnce();
  // The request is shared, but each load passes the refusal to its own `onRefusal`.
  expect(told).toEqual(['no', 'no']);

  answer({ a: 1 });
  expect((await load())?.tables).toEqual([{ a: 1 }]);
});
