import { existsSync } from 'node:fs';
import { expect, it } from 'vitest';
import { canSubmit, EXERCISES, scoreOf, sumOf } from './listening';

it('each built-in exercise has its clip, and questions with one right answer', () => {
  for (const { audioUrl, questions } of EXERCISES) {
    expect(existsSync(`public${audioUrl}`), audioUrl).toBe(true);
    for (const { options } of questions) {
      expect(options.filter(({ isCorrect }) => isCorrect)).toHaveLength(1);
      expect(new Set(options.map(({ text }) => text)).size).toBe(4);
    }
  }
});

it('an exercise can be submitted once all questions are answered, and scores add up', () => {
  const [first, second] = EXERCISES as [(typeof EXERCISES)[0], (typeof EXERCISES)[0]];
  expect([canSubmit(first, { 0: 0 }), canSubmit(first, { 0: 0, 1: 0 })]).toEqual([false, true]);
  const scores = [scoreOf(first, { 0: 0, 1: 0 }), scoreOf(second, { 0: 1 })];
  expect(sumOf(scores)).toEqual({ score: 2, total: 3 });
  expect(sumOf([])).toEqual({ score: 0, total: 0 });
});
