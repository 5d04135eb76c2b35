// @vitest-environment jsdom
import { readFileSync } from 'node:fs';
import { beforeAll, describe, expect, it } from 'vitest';
import { LANGUAGES } from '@/languages';
import { explainer } from '@/text/meanings';
import { loadHanzi } from '@/text/hanzi';
import { scriptOf, type LevelRecord, type LevelWord, type Records } from './units';
import { questionMaker, type QuizQuestion } from './questions';
import { meaningsOf, listedIn } from './words';

beforeAll(loadHanzi);

/** The same numbers each time. */
function seeded(state = 1): () => number {
  return () => (state = (state * 48271) % 2147483647) / 2147483647;
}

const answerOf = ({ options, correctIndex }: QuizQuestion) => options[correctIndex] ?? '';

const split = new Map<string, string[]>();
function parts(text: string): string[] {
  const known = split.get(text) ?? [text, ...meaningsOf({ hanzi: text })];
  split.set(text, known);
  return known;
}

/** Tells whether a text answers another one, in any word of the course. */
function answers(words: readonly LevelWord[], language: string) {
  const pairs = new Set<string>();
  for (const word of words) {
    const script = scriptOf(word, language);
    const told = word.told ? [word.told, ...listedIn(word.told)] : [];
    for (const text of [...meaningsOf(word), word.pinyin ?? '', ...told]) {
      pairs.add(`${script}\n${text}`).add(`${text}\n${script}`);
    }
  }
  return (prompt: string, option: string) =>
    parts(prompt).some((one) => parts(option).some((other) => pairs.has(`${one}\n${other}`)));
}

/** What is wrong with a quiz. */
function faultsOf(
  questions: readonly QuizQuestion[],
  words: readonly LevelWord[],
  language: string,
  isAnswer: (prompt: string, option: string) => boolean,
): string[] {
  const faults = questions.flatMap((question) => {
    const { questionContent: prompt, options } = question;
    const answer = answerOf(question);
    const wrong = options.filter((_, index) => index !== question.correctIndex);
    const found = {
      'too few options': wrong.length < 2,
      'an option twice': new Set(options).size < options.length,
      'a second answer': wrong.some((option) => isAnswer(prompt, option)),
      'no answer': !isAnswer(prompt, answer),
      'repeats the prompt': parts(answer).includes(prompt) || parts(prompt).includes(answer),
    };
    const named = Object.entries(found).filter(([, isFound]) => isFound);
    return named.map(([name]) => `${name}: ${prompt} → ${options.join(' | ')}`);
  });
  const texts = questions.map((question) => `${question.questionContent} → ${answerOf(question)}`);
  if (new Set(texts).size < texts.length) faults.push(`a question twice: ${texts.join(', ')}`);
  const shown = new Set(questions.flatMap((one) => [one.questionContent, answerOf(one)]));
  const unasked = words.map((word) => scriptOf(word, language)).filter((text) => !shown.has(text));
  if (unasked.length > Math.max(0, words.length - 15)) faults.push(`not asked: ${unasked.join()}`);
  return faults;
}

const courses = Object.values(LANGUAGES).filter(({ course }) => course);

const stored = (name: string) => JSON.parse(readFileSync(`content/${name}`, 'utf8'));
const same = stored('meanings/particular/same.json');
const explain = {
  ar: explainer(stored('meanings/ar.json'), { same }),
  de: explainer(stored('meanings/de.json'), { same }),
};

/** The words as a reader of a language is asked for them. */
const told = (words: readonly LevelWord[], reader: string): LevelWord[] =>
  reader in explain
    ? words.map((word) => {
        const text = explain[reader as keyof typeof explain](String(word.hanzi));
        return { ...word, told: text ?? word.translation ?? word.hanzi };
      })
    : [...words];

const readings = courses.flatMap(({ code, course = '' }) =>
  ['zh-CN', 'ar', 'de'].map((reader) => ({ code, course, reader })),
);

describe('every question of every level is fair', () => {
  it.each(readings)('$code, asked in $reader', ({ code, course, reader }) => {
    const records: Records = Object.fromEntries(
      Object.entries<LevelRecord>(stored(course)).map(([id, record]) => [
        id,
        { ...record, words: told(record.words, reader) },
      ]),
    );
    const all = Object.values(records).flatMap(({ words }) => words);
    const generateQuestions = questionMaker(code, all, seeded());
    const isAnswer = answers(all, code);
    // The exercises of a lesson share its words.
    const levels = new Map(
      Object.values(records).map(({ words }) => [JSON.stringify(words), words]),
    );
    const faults = [...levels.values()].flatMap((words) => {
      const questions = generateQuestions(words);
      return questions.length < (reader === 'zh-CN' ? 14 : 12)
        ? 'too short'
        : faultsOf(questions, words, code, isAnswer);
    });
    expect(faults).toEqual([]);
  });
});

const HAN = [
  ['馬', '马'],
  ['東', '东'],
  ['車', '车'],
] as const;

const word = (character: string, hanzi: string, pinyin = '') => ({ character, hanzi, pinyin });
const NUMBERS = [word('a', '一'), word('b', '二'), word('c', '三')];

it.each([
  ['three words in two ways', 'tuyu', NUMBERS, [], 6],
  [
    'readings too',
    'tuyu',
    [word('a', '一', 'x'), word('b', '二', 'y'), word('c', '三', 'z')],
    [],
    12,
  ],
  ['a word that is there twice, once', 'tuyu', [...NUMBERS, word('a', '一')], [], 6],
  ['two words with the help of the course', 'tuyu', NUMBERS.slice(1), NUMBERS, 4],
  ['nothing without wrong options', 'tuyu', NUMBERS.slice(1), [], 0],
  ['nothing of words that could all be meant', 'tuyu', [...'abc'].map((a) => word(a, '一')), [], 0],
  ['one or several meanings', 'nushu', [...'abc'].map((a) => word(a, `${a}1、${a}2`)), [], 12],
  [
    'Korean words in their own field',
    'chaoxianyu',
    NUMBERS.map(({ character, hanzi }) => ({ word: character, hanzi })),
    [],
    6,
  ],
  [
    'no character that only looks a little older',
    'jiaguwen',
    HAN.map(([a, b]) => word(a, b, `${b}x`)),
    [],
    6,
  ],
  ['nothing without words', 'tuyu', [], NUMBERS, 0],
])('a quiz asks for %s', (_, language, words, course, count) => {
  const questions = questionMaker(language, course, seeded())(words);
  expect(questions).toHaveLength(count);
  expect(new Set(questions.map((question) => JSON.stringify(question))).size).toBe(count);
});
