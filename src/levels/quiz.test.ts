import { expect, it } from 'vitest';
import { answer, begin, resultOf, type Quiz } from './quiz';

const quizOf = (total: number): Quiz => {
  const question = { type: 'characterToHanzi', questionContent: 'a', options: ['x', 'y', 'z'] };
  const word = { script: 'a', reading: '', meaning: 'x' };
  const questions = Array.from({ length: total }, () => ({ ...question, word, correctIndex: 0 }));
  return {
    language: 'tuyu',
    reader: 'zh-CN',
    levelTitle: '',
    questions,
    answers: [],
    currentQuestionIndex: 0,
  } as Quiz;
};

it.each([
  [12, 15, true],
  [11, 15, false],
  [12, 14, true],
  [11, 14, false],
  [4, 5, true],
  [0, 0, false],
])('%i right answers of %i pass: %s', (score, total, isPassed) => {
  const answers = Array.from({ length: total }, (_, index) => (index < score ? 0 : 1));
  expect(resultOf({ ...quizOf(total), answers })).toMatchObject({ score, total, isPassed });
});

it('the first answer to a question counts, until the quiz begins again', () => {
  const answered = answer(answer(quizOf(2), 1), 0);
  expect(answered.answers).toEqual([1]);
  expect(begin(answered)).toEqual(quizOf(2));
});
