/*
 * Checks which faults toRefusal writes to the log, with the clock and console.error replaced by
 * mocks. Every fault must still answer 500, logged or not.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { toRefusal } from './answer';
import { HOUR } from './time';

afterEach(() => void vi.restoreAllMocks());

it('the log hears of each kind of fault once an hour, and of changing messages a few times', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const clock = vi.spyOn(Date, 'now').mockReturnValue(10 * HOUR);
  const away = (port: number) => Object.assign(new Error(`:${port}`), { code: 'ECONNREFUSED' });
  const unnamed = (message: string) => new Error(message);
  const countLogged = (faults: Error[]) => {
    log.mockClear();
    for (const fault of faults) expect(toRefusal(fault).code).toBe(500);
    return log.mock.calls.length;
  };
  // Four are new: messages :1 and :2 under one code, then 'a' and 'b' from one line of code. The
  // second 'a' repeats both place and message.
  const repeated = () => [away(1), away(2), unnamed('a'), unnamed('b'), unnamed('a')];
  expect(countLogged(repeated())).toBe(4);
  expect(countLogged(repeated())).toBe(0);
  // The same message from another line of code is another fault.
  expect(countLogged([new Error('a')])).toBe(1);
  const changing = Array.from({ length: 1000 }, (_, id) => unnamed(`No row ${id}`));
  expect(countLogged(changing)).toBeLessThan(10);
  clock.mockReturnValue(11 * HOUR);
  expect(countLogged(repeated())).toBe(4);
});
