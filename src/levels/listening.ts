import type { TextKey } from '@/i18n';

interface Question {
  text: TextKey;
  /** The same in every language. */
  options: readonly { text: string; isCorrect: boolean }[];
}

export interface ListeningExercise {
  id: number;
  audioUrl: string;
  /** The spoken text. */
  transcript: string;
  description: TextKey;
  questions: readonly Question[];
}

const question = (text: TextKey, options: string, correct: string): Question => ({
  text,
  options: options.split(' ').map((option) => ({ text: option, isCorrect: option === correct })),
});

/** The clips were spoken by the server's own program, `server/speech/`. */
export const EXERCISES: readonly ListeningExercise[] = [
  {
    id: 1,
    audioUrl: '/static/sounds/listening-1.mp3',
    // eslint-disable-next-line no-restricted-syntax -- what the clip says
    transcript: '我们早上八点出发，坐十二路公共汽车去海边。',
    description: 'listenAndAnswer',
    questions: [
      question('listeningWhen', '8:00 9:00 10:00 12:00', '8:00'),
      question('listeningBus', '2 10 12 20', '12'),
    ],
  },
  {
    id: 2,
    audioUrl: '/static/sounds/listening-2.mp3',
    // eslint-disable-next-line no-restricted-syntax -- what the clip says
    transcript: '——这条鱼多少钱？\n——三十五块。\n——好，我要两条。',
    description: 'listenToDialogue',
    questions: [question('listeningPrice', '¥25 ¥35 ¥45 ¥53', '¥35')],
  },
];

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
