// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { effectScope } from 'vue';
import { getLanguage } from '@/languages';
import { loadDictData, loadFurther } from '@/vocabulary/load';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import type { Row } from '@/text/record';
import { useDictionary } from './useDictionary';

vi.mock('@/vocabulary/load');
vi.mock('@/platform/cloud');
/** Milliseconds that a table of meanings takes, those that never come, and how many were asked for. */
const line = vi.hoisted(() => ({ delay: 0, dead: undefined as RegExp | undefined, asked: 0 }));
vi.mock('@/platform/http', () => ({
  http: {
    json: async (url: string) => {
      line.asked++;
      const isDead = line.dead?.test(url);
      await new Promise((resolve) => setTimeout(resolve, isDead ? 15_000 : line.delay));
      if (isDead) return { status: 0 };
      if (url.endsWith('/en.json')) return { status: 200, body: { 水: 'water' } };
      return { status: 404 };
    },
  },
}));
vi.mock('@/runtime', () => ({ toast: vi.fn(), push: vi.fn() }));
vi.mock('@/platform/network', () => ({ isOnline: () => true }));
vi.mock('@/platform/system', async (original) => ({
  ...(await original<object>()),
  afterPaint: async () => undefined,
}));

/** 50 words; the last 45 of them are found by "b". */
const WORDS: Row[] = Array.from({ length: 50 }, (_, place) => ({
  word: `${place < 5 ? 'a' : 'b'}${place}`,
}));

let scope = effectScope();
beforeEach(() => {
  storage.set('app_language', 'zh-CN');
  vi.useFakeTimers();
  scope = effectScope();
});
afterEach(() => {
  scope.stop();
  vi.useRealTimers();
});

function open(code: string) {
  const dictionary = scope.run(() => useDictionary(getLanguage(code), () => undefined))!;
  return Object.assign(dictionary, {
    type(text: string) {
      dictionary.searchQuery = text;
      dictionary.handleInputChange();
    },
    shown: () => dictionary.visibleResults.map(({ word }) => word),
  });
}

async function opened(code: string, words = WORDS) {
  vi.mocked(loadDictData).mockResolvedValue(words);
  const dictionary = open(code);
  await dictionary.load();
  return dictionary;
}

describe('a dictionary', () => {
  it('shows its words and the hits page by page, to the last one', async () => {
    const dictionary = await opened('huyu');
    const pages = () =>
      [0, 1, 2].map((page) => {
        if (page > 0) dictionary.loadMoreResults();
        return dictionary.shown().length;
      });
    expect(pages()).toEqual([20, 40, 50]);
    dictionary.type('b');
    await vi.advanceTimersByTimeAsync(300);
    await vi.waitFor(() => expect(dictionary.shown()[0]).toBe('b5'));
    expect(pages()).toEqual([20, 40, 45]);
    expect(dictionary.hasMoreResults).toBe(false);
  });

  it('searches once after the last letter, and not at all when the field was emptied', async () => {
    const dictionary = await opened('huyu');
    dictionary.type('a');
    await vi.advanceTimersByTimeAsync(299);
    dictionary.type('a1');
    await vi.advanceTimersByTimeAsync(299);
    expect(dictionary.shown()).toHaveLength(20);
    await vi.advanceTimersByTimeAsync(1);
    await vi.waitFor(() => expect(dictionary.shown()).toEqual(['a1']));

    dictionary.type('b7');
    dictionary.type('');
    expect(dictionary.shown()).toHaveLength(20);
    await vi.advanceTimersByTimeAsync(1000);
    expect(dictionary.shown()).toHaveLength(20);
  });

  it('answers a query that was typed before the words arrived', async () => {
    let arrive = (_: Row[]) => {};
    vi.mocked(loadDictData).mockReturnValue(new Promise((resolve) => (arrive = resolve)));
    const dictionary = open('huyu');
    const loaded = dictionary.load();
    dictionary.type('b7');
    await vi.advanceTimersByTimeAsync(300);
    expect(dictionary.hasSearched).toBe(false);
    arrive(WORDS);
    await loaded;
    expect(dictionary.shown()).toEqual(['b7']);
  });

  it('finds the words that come later, and says of none that it isn’t there before they are', async () => {
    let arrive = (_?: Row[]) => {};
    vi.mocked(loadFurther).mockReturnValue(new Promise((resolve) => (arrive = resolve)));
    const dictionary = await opened('huyu');
    dictionary.type('b7');
    await vi.advanceTimersByTimeAsync(3000);
    expect(dictionary.shown()).toEqual(['b7']);
    dictionary.type('c');
    await vi.advanceTimersByTimeAsync(10_000);
    expect(dictionary.isLoading).toBe(true);
    arrive([{ word: 'c1' }, { word: 'b77' }]);
    await vi.waitFor(() => expect(dictionary.shown()).toEqual(['c1']));
    expect([dictionary.isLoading, dictionary.isWhole]).toEqual([false, true]);
    dictionary.type('b7');
    await vi.advanceTimersByTimeAsync(300);
    expect(dictionary.shown()).toEqual(['b7', 'b77']);

    vi.mocked(loadFurther).mockResolvedValue(undefined);
    await dictionary.load();
    dictionary.type('c');
    await vi.advanceTimersByTimeAsync(300);
    expect([dictionary.shown(), dictionary.isWhole]).toEqual([[], false]);
  });

  it('shows rows once that say the same', async () => {
    const dictionary = await opened('huyu', [
      { word: 'zeu', meaning: '走' },
      { word: 'zeu', meaning: '走' },
      { word: 'zeu', meaning: '离开' },
    ]);
    expect(dictionary.visibleResults.map(({ meaning }) => meaning)).toEqual(['走', '离开']);
  });

  it('keeps what the meanings have found when another table never comes', async () => {
    line.dead = /senses/;
    const dictionary = await opened('huyu', [
      { word: 'usu', meaning: '水' },
      { word: 'water', meaning: '桃' },
    ]);
    for (let searches = 0; searches < 2; searches++) {
      dictionary.type('water');
      await vi.advanceTimersByTimeAsync(40_000);
      expect(dictionary.shown()).toEqual(['water', 'usu']);
    }
    line.dead = undefined;
    dictionary.type('water');
    await vi.advanceTimersByTimeAsync(1000);
  });

  it('shows what it finds at once, and completes it when the meanings are there', async () => {
    line.delay = 900;
    const dictionary = await opened('huyu', [
      { word: 'usu', meaning: '水' },
      { word: 'water', meaning: '桃' },
    ]);
    dictionary.type('water');
    await vi.advanceTimersByTimeAsync(400);
    expect(dictionary.shown()).toEqual(['water']);
    await vi.advanceTimersByTimeAsync(1000);
    await vi.waitFor(() => expect(dictionary.shown()).toEqual(['water', 'usu']));
    line.delay = 0;
  });

  it('goes on loading without a hit for a moment, and shows what the meanings find later', async () => {
    line.delay = 9000;
    const dictionary = await opened('huyu', [{ word: 'usu', meaning: '水' }]);
    dictionary.type('water');
    await vi.advanceTimersByTimeAsync(4000);
    expect(dictionary.isLoading).toBe(true);
    await vi.advanceTimersByTimeAsync(3000);
    expect([dictionary.isLoading, dictionary.shown()]).toEqual([false, []]);
    await vi.advanceTimersByTimeAsync(4000);
    await vi.waitFor(() => expect(dictionary.shown()).toEqual(['usu']));
    line.delay = 0;
  });

  it('asks a dead line for its meanings once with each search', async () => {
    line.dead = /./;
    const dictionary = await opened('huyu', [{ word: 'water', meaning: '桃' }]);
    dictionary.type('water');
    await vi.advanceTimersByTimeAsync(60_000);
    const { asked } = line;
    await vi.advanceTimersByTimeAsync(60_000);
    expect([dictionary.shown(), line.asked]).toEqual([['water'], asked]);
    line.dead = undefined;
  });

  it('that could not be loaded does not say that a query has no results', async () => {
    const dictionary = await opened('huyu', []);
    dictionary.type('a');
    await vi.advanceTimersByTimeAsync(300);
    expect([dictionary.isDataLoaded, dictionary.hasSearched]).toEqual([false, false]);
  });

  it('asks the backend only for queries without a hit', async () => {
    const data = [{ manchu: 'muke' }, { manchu: 'other' }];
    const answer = { ok: true, code: 0, data, failed: false, status: 200 } as const;
    vi.mocked(callFunction).mockResolvedValue(answer);
    const dictionary = await opened('manchu');
    dictionary.type('b7');
    await vi.advanceTimersByTimeAsync(300);
    expect(dictionary.shown()).toEqual(['b7']);
    expect(callFunction).not.toHaveBeenCalled();
    dictionary.type('muke');
    await vi.waitFor(() => expect(dictionary.visibleResults).toMatchObject([{ manchu: 'muke' }]));
    expect(callFunction).toHaveBeenCalledOnce();
  });
});
