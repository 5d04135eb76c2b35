import type { QuizQuestion } from './questions';

/** A quiz with the answers so far; it can be stored and continued. */
export interface Quiz {
  language: string;
  /** The interface language that it asks in. */
  reader: string;
  levelTitle: string;
  questions: readonly QuizQuestion[];
  /** The chosen option of each question. */
  answers: readonly number[];
  /** Equal to the number of questions once the results show. */
  currentQuestionIndex: number;
}

const PASS_THRESHOLD = 0.8;

export const begin = (quiz: Quiz): Quiz => ({ ...quiz, answers: [], currentQuestionIndex: 0 });

/** Adds an answer to the current question; a second answer to it is ignored. */
export const answer = (quiz: Quiz, option: number): Quiz =>
  quiz.answers.length > quiz.currentQuestionIndex
    ? quiz
    : { ...quiz, answers: [...quiz.answers, option] };

const missedQuestions = ({ questions, answers }: Quiz): QuizQuestion[] =>
  questions.filter(({ correctIndex }, index) => answers[index] !== correctIndex);

/** The missed words, each once, even if several questions asked for it. */
export const missedWords = (quiz: Quiz): QuizQuestion['word'][] => [
  ...new Map(missedQuestions(quiz).map(({ word }) => [word.script, word])).values(),
];

/** The number of right answers needed to pass. */
export const neededOf = ({ questions }: Quiz): number =>
  Math.ceil(questions.length * PASS_THRESHOLD);

export function resultOf(quiz: Quiz) {
  const total = quiz.questions.length;
  const score = total - missedQuestions(quiz).length;
  const passRate = total && score / total;
  return { score, total, passRate, isPassed: passRate >= PASS_THRESHOLD };
}
