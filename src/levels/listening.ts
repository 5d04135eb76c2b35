import exercises from './listening.json';

export interface ListeningExercise {
  id: number;
  audioUrl: string;
  /** The spoken text. */
  transcript: string;
  /** A text key, as is each question's `text`; the options are the same in every language. */
  description: string;
  questions: readonly { text: string; options: readonly { text: string; isCorrect: boolean }[] }[];
}

/** The clips were spoken by the server's own program, `server/speech/`. */
export const EXERCISES: readonly ListeningExercise[] = exercises;

/** The chosen option of each question. */
export type Answers = Readonly<Record<number, number>>;

export interface Score {
  score: number;
  total: number;
}

export const canSubmit = ({ questions }: ListeningExercise, answers: Answers): boolean =>
  questions.every((_, index) => answers[index] !== undefined);

export const scoreOf = ({ questions }: ListeningExercise, answers: Answers): Score => ({
  score: questions.filter(({ options }, index) => options[answers[index] ?? -1]?.isCorrect).length,
  total: questions.length,
});

export const sumOf = (scores: readonly Score[]): Score => ({
  score: scores.reduce((sum, { score }) => sum + score, 0),
  total: scores.reduce((sum, { total }) => sum + total, 0),
});
