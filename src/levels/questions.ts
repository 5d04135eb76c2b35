import { simplified } from '@/text/hanzi';
import { shuffled } from '@/utils/shuffled';
import { candidateReader, type Candidate, type Random } from './candidates';
import type { LevelWord } from './units';
import { areMistakable, listedIn } from './words';

/** For each type of question: the field that is shown, and the field that the options show. */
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
  /** The word that is asked for, as the list of missed words shows it. */
  word: { script: string; reading: string; meaning: string };
}

/** Whether the options are in the script; otherwise the prompt is. */
export const asksForScript = ({ type }: QuizQuestion): boolean => SIDES[type][1] === 'character';

/** Whether the prompt or the options are readings. */
export const asksForReading = ({ type }: Pick<QuizQuestion, 'type'>): boolean =>
  (SIDES[type] as readonly string[]).includes('pinyin');

const MOST_QUESTIONS = 15;
const WRONG_OPTIONS = { fewest: 2, most: 3 };

const HAN = /\p{Script=Han}/u;

const repeats = (one: string, other: string) =>
  listedIn(one).includes(other) || listedIn(other).includes(one);

const shareCharacters = (one: string, other: string) =>
  Array.from(one).some((sign) => HAN.test(sign) && other.includes(sign));

/**
 * The prompt and the answer, both in simplified characters, so that a traditional form counts as
 * the same.
 */
const textsOf = (type: QuestionType, word: Candidate): [string, string] => [
  simplified(word[SIDES[type][0]]),
  simplified(word[SIDES[type][1]]),
];

const LATIN = /\p{Script=Latin}/u;

/**
 * Whether the prompt gives the answer away: they share characters, or the word is in Latin letters
 * and its reading is asked for.
 */
const hintsAtAnswer = (type: QuestionType, word: Candidate): boolean =>
  asksForReading({ type }) ? LATIN.test(word.character) : shareCharacters(...textsOf(type, word));

/** The types of question for a word; those that hint at the answer only when there are no others. */
function typesOf(word: Candidate): QuestionType[] {
  const types = TYPES.filter((type) => {
    const texts = textsOf(type, word);
    return texts.every(Boolean) && !repeats(...texts);
  });
  const withoutHint = types.filter((type) => !hintsAtAnswer(type, word));
  return withoutHint.length > 0 ? withoutHint : types;
}

/** Some languages write a word in phonetic signs where they know no character for it. */
const writingOf = ({ character }: Candidate) => (HAN.test(character) ? 'characters' : 'letters');

/** What tells an option from others at a glance: a word's writing, or the language of a meaning. */
function looksOf(word: Candidate, side: keyof Candidate): string | undefined {
  if (side === 'pinyin') return undefined;
  return side === 'character' ? writingOf(word) : word.translatedInto;
}

/**
 * Wrong options are the first of `others` that can't be taken for the word, nor for each other.
 * All stand in one writing and one language, or the answer would be known by its looks.
 */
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
    if (!other[answer] || looksOf(other, answer) !== looksOf(word, answer)) continue;
    if (offered.every((one) => !areMistakable(one.sign, other.sign))) offered.push(other);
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

  /** Wrong answers: from this level, then from a random place in the course. */
  function* othersFor(level: readonly Candidate[]) {
    yield* shuffled(level, random);
    const start = Math.floor(random() * known.length);
    yield* known.slice(start);
    yield* known.slice(0, start);
  }

  /**
   * All questions about a word in random order, each with its texts as a key: equal questions have
   * equal keys.
   */
  function* questionsAbout(word: Candidate, level: readonly Candidate[]) {
    for (const type of shuffled(typesOf(word), random)) {
      const question = createQuestion(type, word, othersFor(level), random);
      if (question) yield [textsOf(type, word).join('\n'), question] as const;
    }
  }

  return function generateQuestions(words: readonly LevelWord[]): QuizQuestion[] {
    const level = read(words);
    const byWord = shuffled(level, random).map((word) => questionsAbout(word, level));
    const questions = new Map<string, QuizQuestion>();
    // Each word is asked once before any is asked again.
    for (const questionsOfOne of TYPES.flatMap(() => byWord)) {
      if (questions.size === MOST_QUESTIONS) break;
      const next = questionsOfOne.next().value;
      if (next) questions.set(...next);
    }
    return [...questions.values()];
  };
}
