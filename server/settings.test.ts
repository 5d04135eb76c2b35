/*
 * Checks how numeric settings come out of the environment: each test stubs the variables and the
 * console first, then loads the settings, and the hook undoes the stubs.
 */
import { afterEach, expect, it, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
});

const read = async () => {
  // The settings are worked out once, at import. Without clearing the module cache, a second
  // `read` would return the values of the test before it.
  vi.resetModules();
  return (await import('./settings')).settings;
};

it('a number that can’t be read counts as not set, and the log names it', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  vi.stubEnv('TARMELO_SMS_PER_DAY', '1,000');
  vi.stubEnv('TARMELO_PEOPLE_PER_NETWORK', '500');
  vi.stubEnv('PORT', '80a');
  expect(await read()).toMatchObject({ smsPerDay: undefined, peoplePerNetwork: 500, port: 8080 });
  const told = log.mock.calls.flat().join('\n');
  expect(told).toMatch(/PORT=80a[^]*TARMELO_SMS_PER_DAY=1,000/);
  expect(told).not.toContain('PEOPLE');
});

it('no people on a network would lock everybody out, and count as not set; no SMS are possible', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  vi.stubEnv('TARMELO_PEOPLE_PER_NETWORK', '0');
  vi.stubEnv('TARMELO_SMS_PER_DAY', '0');
  expect(await read()).toMatchObject({ peoplePerNetwork: undefined, smsPerDay: 0 });
  expect(log.mock.calls).toEqual([[expect.stringContaining('TARMELO_PEOPLE_PER_NETWORK=0')]]);
});
