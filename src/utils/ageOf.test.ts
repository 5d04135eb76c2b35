import { expect, it, vi } from 'vitest';
import { ageOf, daysSince } from './ageOf';

vi.mock('@/i18n', () => ({
  t: (key: string) => ` ${key}`,
  $t: (key: string, { count }: { count: number }) => `${count} ${key}`,
  getCurrentLanguage: () => 'zh-CN',
}));

const NOW = new Date(2026, 2, 31, 12).getTime();
const MINUTE = 60_000;
const DAY = 1440 * MINUTE;

it.each([
  [-DAY, ' justNow'],
  [MINUTE - 1, ' justNow'],
  [60 * MINUTE - 1, '59 minutesAgo'],
  [DAY - 1, '23 hoursAgo'],
  [DAY, ' yesterday'],
  [1.5 * DAY, ' yesterday'],
  [1.5 * DAY + 1, '2 daysAgo'],
  [7 * DAY - 1, '6 daysAgo'],
  [7 * DAY, '3月24日'],
  [30 * DAY, '3月1日'],
  [31 * DAY, '2026-02-28'],
])('%i ms ago is "%s"', (age, text) => {
  expect(ageOf(NOW - age, NOW)).toBe(text);
  expect(ageOf(new Date(NOW - age).toISOString(), NOW)).toBe(text);
});

it('is empty without a valid time', () => {
  expect([undefined, '', 'soon'].map((time) => ageOf(time))).toEqual(['', '', '']);
});

it.each([
  [DAY - 1, '23 hoursAgo'],
  [DAY, '1 daysAgo'],
  [30 * DAY - 1, '29 daysAgo'],
  [30 * DAY, '2026-03-01'],
])('%i ms are "%s" in plain days', (age, text) => {
  expect(daysSince(NOW - age, NOW)).toBe(text);
});
