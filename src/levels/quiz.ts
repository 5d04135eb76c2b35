import type { QuizQuestion } from './questions';

/** A quiz with what was answered so far; it can be put away and taken up again. */
export interface Quiz {
  language: string;
  /** The interface language that it asks in. */
  reader: string;
  levelTitle: string;
  questions: readonly QuizQuestion[];
  /** The chosen option of each question. */
  answers: readonly number[];
  /** After the last question come the results. */
  currentQuestionIndex: number;
}

const PASS_THRESHOLD = 0.8;

export const begin = (quiz: Quiz): Quiz => ({ ...quiz, answers: [], currentQuestionIndex: 0 });

/** The first answer counts. */
export const answer = (quiz: Quiz, option: number): Quiz =>
  quiz.answers.length > quiz.currentQuestionIndex
    ? quiz
    : { ...quiz, answers: [...quiz.answers, option] };

const missedQuestions = ({ questions, answers }: Quiz): QuizQuestion[] =>
  questions.filter(({ correctIndex }, index) => answers[index] !== correctIndex);

/** Each word that was missed, once, however it was asked for. */
export const missedWords = (quiz: Quiz): QuizQuestion['word'][] => [
  ...new Map(missedQuestions(quiz).map(({ word }) => [word.script, word])).values(),
];

/** How many right answers pass. */
export const neededOf = ({ questions }: Quiz): number =>
  Math.ceil(questions.length * PASS_THRESHOLD);

export function resultOf(quiz: Quiz) {
  const total = quiz.questions.length;
  const score = total - missedQuestions(quiz).length;
  const passRate = total && score / total;
  return { score, total, passRate, isPassed: passRate >= PASS_THRESHOLD };
}
