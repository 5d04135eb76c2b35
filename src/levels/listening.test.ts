import { existsSync } from 'node:fs';
import { expect, it } from 'vitest';
import { canSubmit, clockTime, EXERCISES, scoreOf, sumOf } from './listening';

it('each built-in exercise has its clip, and questions with one right answer', () => {
  for (const { audioUrl, questions } of EXERCISES) {
    expect(existsSync(`public${audioUrl}`), audioUrl).toBe(true);
    for (const { options } of questions) {
      expect(options.filter(({ isCorrect }) => isCorrect)).toHaveLength(1);
      expect(new Set(options.map(({ text }) => text)).size).toBe(4);
    }
  }
});

it('all questions want an answer, and only submitted exercises count', () => {
  const [first, second] = EXERCISES as [(typeof EXERCISES)[0], (typeof EXERCISES)[0]];
  expect([canSubmit(first, { 0: 0 }), canSubmit(first, { 0: 0, 1: 0 })]).toEqual([false, true]);
  const scores = [scoreOf(first, { 0: 0, 1: 0 }), scoreOf(second, { 0: 1 })];
  expect(sumOf(scores)).toEqual({ score: 2, total: 3 });
  expect(sumOf([])).toEqual({ score: 0, total: 0 });
});

it.each([
  [NaN, '00:00'],
  [Infinity, '00:00'],
  [5.9, '00:05'],
  [61, '01:01'],
  [6000, '100:00'],
])('%s seconds are %s', (seconds, text) => expect(clockTime(seconds)).toBe(text));
