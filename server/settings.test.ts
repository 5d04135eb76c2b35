import { afterEach, expect, it, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
});

it('a number that can’t be read counts as not set, and the log names it', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  vi.stubEnv('TARMELO_SMS_PER_DAY', '1,000');
  vi.stubEnv('TARMELO_PEOPLE_PER_NETWORK', '500');
  vi.stubEnv('PORT', '80a');
  vi.resetModules();
  const { settings } = await import('./settings');
  expect(settings).toMatchObject({ smsPerDay: undefined, peoplePerNetwork: 500, port: 8080 });
  const told = log.mock.calls.flat().join('\n');
  expect(told).toMatch(/PORT=80a[^]*TARMELO_SMS_PER_DAY=1,000/);
  expect(told).not.toContain('PEOPLE');
});
