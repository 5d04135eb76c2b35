import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Row } from '@/text/record';
import { searchWhole } from './searchWhole';

const HERE: Row[] = [{ word: 'a1' }, { word: 'x' }];
const FURTHER: Row[] = [{ word: 'a2' }, { word: 'b' }];

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** What a screen shows for a query, while the further words take 5 s and each search has more 6 s later. */
async function shownFor(query: string): Promise<string[]> {
  const all = new Promise<Row[]>((resolve) =>
    setTimeout(() => resolve([...FURTHER, ...HERE]), 5000),
  );
  const search = searchWhole(HERE, all, async (words) => (query, complete) => {
    const last = words.filter(({ word }) => word === 'x');
    setTimeout(() => complete?.(last), 6000);
    return words.filter(({ word }) => String(word).startsWith(query));
  });
  const states: string[] = [];
  const show = (rows: readonly Row[]) => void states.push(rows.map(({ word }) => word).join(' '));
  void Promise.resolve(search(query, show)).then(show);
  await vi.advanceTimersByTimeAsync(20_000);
  return states;
}

it('keeps the first hits in their places, and adds others behind them', async () => {
  const [first, ...others] = await shownFor('a');
  expect(first).toBe('a1');
  expect(others.every((state) => state.startsWith('a1'))).toBe(true);
  expect(others.at(-1)).toBe('a1 a2 x');
});

it('without a first hit answers from all words alone', async () => {
  // Only the search through all words may complete its answer.
  expect(await shownFor('b')).toEqual(['b', 'x']);
});
