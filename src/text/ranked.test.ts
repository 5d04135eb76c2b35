import { expect, test } from 'vitest';
import { ranked } from './ranked';

test('sorts by tier, keeps the order within a tier and drops what has none', () => {
  const entries = ['c3', 'a1', 'x', 'b3', 'd1', 'e-2'];
  const tierOf = (entry: string) => (entry === 'x' ? undefined : Number(entry.slice(1)));
  expect(ranked(entries, tierOf)).toEqual(['e-2', 'a1', 'd1', 'c3', 'b3']);
});
