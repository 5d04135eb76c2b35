/*
 * Follows one wait of 15 seconds, counted in parts of one second, across a time when the line is
 * taken.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { excuseSilence, watchSilence } from './silence';

afterEach(() => void vi.useRealTimers());

it('a wait begins anew once the line is no longer taken by something else', () => {
  vi.useFakeTimers();
  let isTaken = false;
  excuseSilence(() => isTaken);
  const end = vi.fn();
  watchSilence(15_000, end);
  vi.advanceTimersByTime(14_000);
  // One part is left here; the next tick fills up all fifteen again.
  isTaken = true;
  vi.advanceTimersByTime(300_000);
  isTaken = false;
  vi.advanceTimersByTime(14_000);
  expect(end).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  expect(end).toHaveBeenCalledOnce();
});
