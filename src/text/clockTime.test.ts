import { expect, it } from 'vitest';
import { clockTime } from './clockTime';

it.each([
  [NaN, '00:00'],
  [Infinity, '00:00'],
  [5.9, '00:05'],
  [61, '01:01'],
  [6000, '100:00'],
])('%s seconds are %s', (seconds, text) => expect(clockTime(seconds)).toBe(text));
