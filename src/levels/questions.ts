import { simplified } from '@/text/hanzi';
import { shuffled } from '@/utils/shuffled';
import { candidateReader, type Candidate, type Random } from './candidates';
import type { LevelWord } from './units';
import { areMistakable, listedIn } from './words';

/** What is shown, and what is chosen from. */
const SIDES = {
  characterToHanzi: ['character', 'hanzi'],
  hanziToCharacter: ['hanzi', 'character'],
  characterToPinyin: ['character', 'pinyin'],
  pinyinToCharacter: ['pinyin', 'character'],
  characterToMultipleHanzi: ['character', 'multipleHanzi'],
  multipleHanziToCharacter: ['multipleHanzi', 'character'],
} as const;

export type QuestionType = keyof typeof SIDES;
const TYPES = Object.keys(SIDES) as QuestionType[];

export interface QuizQuestion {
  type: QuestionType;
  questionContent: string;
  options: string[];
  correctIndex: number;
  /** What it asks about, with all that was known of it. */
  word: { script: string; reading: string; meaning: string };
}

/** The prompt stands in the script, otherwise the options do. */
export const asksForScript = ({ type }: QuizQuestion): boolean => SIDES[type][1] === 'character';

/** One of its sides is how the word sounds. */
export const asksForReading = ({ type }: QuizQuestion): boolean =>
  (SIDES[type] as readonly string[]).includes('pinyin');

const MOST_QUESTIONS = 15;
const WRONG_OPTIONS = { fewest: 2, most: 3 };

const HAN = /\p{Script=Han}/u;

const repeats = (one: string, other: string) =>
  listedIn(one).includes(other) || listedIn(other).includes(one);

const shareCharacters = (one: string, other: string) =>
  Array.from(one).some((sign) => HAN.test(sign) && other.includes(sign));

/** Both sides of a question; whoever reads simplified characters knows the traditional ones too. */
const textsOf = (type: QuestionType, word: Candidate): [string, string] => [
  simplified(word[SIDES[type][0]]),
  simplified(word[SIDES[type][1]]),
];

/** What a word can be asked; a question that hints at its answer only when there is no other. */
function typesOf(word: Candidate): QuestionType[] {
  const types = TYPES.filter((type) => {
    const texts = textsOf(type, word);
    return texts.every(Boolean) && !repeats(...texts);
  });
  const withoutHint = types.filter((type) => !shareCharacters(...textsOf(type, word)));
  return withoutHint.length > 0 ? withoutHint : types;
}

/** Wrong options are the first of `others` that can't be taken for the word, nor for each other. */
function createQuestion(
  type: QuestionType,
  word: Candidate,
  others: Iterable<Candidate>,
  random: Random,
): QuizQuestion | undefined {
  const [prompt, answer] = SIDES[type];
  const offered = [word];
  for (const other of others) {
    if (offered.length > WRONG_OPTIONS.most) break;
    const isFair = offered.every((one) => !areMistakable(one.sign, other.sign));
    if (other[answer] && isFair) offered.push(other);
  }
  if (offered.length <= WRONG_OPTIONS.fewest) return undefined;
  const options = shuffled(offered, random);
  return {
    type,
    questionContent: word[prompt],
    options: options.map((option) => option[answer]),
    correctIndex: options.indexOf(word),
    word: {
      script: word.character,
      reading: word.pinyin,
      meaning: word.multipleHanzi || word.hanzi,
    },
  };
}

/**
 * Gives the function that makes the questions of a level's words. Where they are too few for wrong
 * options, further ones come from the words of the whole course.
 */
export function questionMaker(
  language: string,
  course: readonly LevelWord[],
  random: Random = Math.random,
) {
  const read = candidateReader(language, random);
  const known = read(course);

  /** From any place in the course on, so that no level always has the same strangers. */
  function* othersFor(level: readonly Candidate[]) {
    yield* shuffled(level, random);
    const start = Math.floor(random() * known.length);
    yield* known.slice(start);
    yield* known.slice(0, start);
  }

  return function generateQuestions(words: readonly LevelWord[]): QuizQuestion[] {
    const level = read(words);
    const byWord = shuffled(level, random).map((word) =>
      shuffled(typesOf(word), random).map((type) => ({ type, word })),
    );
    // Each word is asked once before any is asked again.
    const rounds = TYPES.flatMap((_, round) =>
      byWord.flatMap((questions) => questions[round] ?? []),
    );
    const questions = new Map<string, QuizQuestion>();
    for (const { type, word } of rounds) {
      if (questions.size === MOST_QUESTIONS) break;
      const question = createQuestion(type, word, othersFor(level), random);
      if (question) questions.set(textsOf(type, word).join('\n'), question);
    }
    return [...questions.values()];
  };
}
