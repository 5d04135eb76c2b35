/*
 * Checks the estimated server time on phones whose clock is wrong or jumps. Each case sets a fake
 * clock to hours 0, 1 and 5, shifted by the errors in `ahead`; `made` is the hour just after which
 * the recording must be dated. The kept contact carries over from one step to the next, so their
 * order matters.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { storage } from './storage';
import { keepServerTime, newServerTime, serverTime } from './serverTime';

afterEach(() => {
  vi.useRealTimers();
  // The contact stays in storage and would shift the next case.
  storage.remove('serverTime');
});

const HOUR = 3_600_000;
const YEARS = 50_000 * HOUR;
const START = Date.UTC(2026, 5, 1);

/** The server answers at the start, something is made an hour later, and sent after five. */
it.each([
  { clock: 'right', ahead: [0, 0, 0], made: 1 },
  { clock: 'always behind', ahead: [-2 * HOUR, -2 * HOUR, -2 * HOUR], made: 1 },
  { clock: 'always ahead', ahead: [2 * HOUR, 2 * HOUR, 2 * HOUR], made: 1 },
  { clock: 'put back by an empty battery', ahead: [0, -YEARS, 0], made: 0 },
  { clock: 'put back long before', ahead: [-YEARS, -YEARS, 0], made: 1 },
  { clock: 'put right before it was made', ahead: [-YEARS, 0, 0], made: 5 },
  { clock: 'ahead until then', ahead: [YEARS, 0, 0], made: 0 },
])('with a clock that was $clock, a new recording is never dated too early', ({ ahead, made }) => {
  vi.useFakeTimers();
  const pass = (hours: number, stage: number) =>
    vi.setSystemTime(START + hours * HOUR + ahead[stage]!);
  pass(0, 0);
  keepServerTime(START);
  pass(1, 1);
  const [first, second] = [newServerTime(), newServerTime()];
  expect(second).toBeGreaterThan(first);
  pass(5, 2);
  keepServerTime(START + 5 * HOUR);
  // With a right clock the estimate is 2 ms ahead, one for each date given out.
  expect(Math.abs(serverTime() - (START + 5 * HOUR))).toBeLessThan(2000);
  // The server dates nothing later than the moment when it arrives.
  const date = Math.min(first, START + 5 * HOUR);
  // A clock put right by years dates the recording to hour 50,001, which the cap brings down to 5.
  expect(date).toBeGreaterThanOrEqual(START + made * HOUR);
  expect(date).toBeLessThan(START + made * HOUR + 2000);
});

it('an answer that was long on its way doesn’t put the time back', () => {
  keepServerTime(START);
  keepServerTime(START - 30_000);
  expect(serverTime()).toBeGreaterThanOrEqual(START);
});
