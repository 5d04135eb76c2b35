import { withU } from './sounds';
import initials from './initials.json';

/**
 * Ranks an entry by its texts for a query, all in lower case: the lowest number is the best hit,
 * undefined is no hit.
 */
export type TierOf = (texts: readonly string[], query: string) => number | undefined;

const CLOSENESS = 3;

const holds = (texts: readonly string[], query: string) =>
  texts.some((text) => text.includes(query));

const isDigit = (sign: number) => sign >= 48 && sign <= 57;

/** Whether a sense ends at this place, or behind blanks; `step` is the direction to look in. */
function isBorder(text: string, place: number, step: 1 | -1): boolean {
  let end = place;
  while (text[end] === ' ') end += step;
  const sign = text[end];
  return !sign || '；;，,、。|\n\0'.includes(sign);
}

/**
 * Whether a sense ends at this place, or behind the number of a tone: "su31" is read "su", but "la214"
 * isn't read "la21".
 */
export function endsSense(text: string, place: number): boolean {
  let end = place;
  if (!isDigit(text.charCodeAt(place - 1))) while (isDigit(text.charCodeAt(end))) end++;
  return isBorder(text, end, 1);
}

/** 0: equal, or the first of several senses, 1: begins with the query, 2: contains it. */
export function closeness(text: string, query: string): number | undefined {
  const place = text.indexOf(query);
  if (place < 0) return undefined;
  if (place > 0) return 2;
  return endsSense(text, query.length) ? 0 : 1;
}

function isOneSense(text: string, query: string): boolean {
  let at = text.indexOf(query);
  while (at >= 0 && at < text.length) {
    if (isBorder(text, at - 1, -1) && endsSense(text, at + query.length)) return true;
    at = text.indexOf(query, at + 1);
  }
  return text === query;
}

/** Texts that are the query, or have it among their senses, come before those that only hold it. */
export function anywhere(texts: readonly string[], query: string): number | undefined {
  if (!holds(texts, query)) return undefined;
  return texts.some((text) => isOneSense(text, query)) ? 0 : 1;
}

/** The first text that holds the query decides alone. */
export function firstText(texts: readonly string[], query: string): number | undefined {
  for (const text of texts) {
    const close = closeness(text, query);
    if (close !== undefined) return close;
  }
  return undefined;
}

/**
 * Every character of the query stands somewhere in the texts; whole queries come first. One letter
 * also finds some common characters whose readings begin with it.
 */
export function everyCharacter(texts: readonly string[], query: string): number | undefined {
  const whole = anywhere(texts, query);
  if (whole !== undefined) return whole;
  const all = texts.join('\0');
  const holdsOne = (character: string) => !character.trim() || all.includes(character);
  if (Array.from(query).every(holdsOne)) return 2;
  const alike = initials.find(([initial]) => initial === query) ?? '';
  return Array.from(alike).some(holdsOne) ? 3 : undefined;
}

/**
 * Ranks by eight questions, the first weighs most: whether the query is a sense of its own, which
 * of the first three texts equals it, which begins with it, and whether any other text does.
 */
export function eightQuestions(texts: readonly string[], query: string): number | undefined {
  if (!holds(texts, query)) return undefined;
  const asked = texts.slice(0, CLOSENESS);
  const answers = [
    texts.some((text) => isOneSense(text, query)),
    ...asked.map((text) => text === query),
    ...asked.map((text) => text.startsWith(query)),
    texts.some((text) => text.startsWith(query)),
  ];
  return answers.reduce((tier, answer) => tier * 2 + (answer ? 0 : 1), 0);
}

const HANGUL = /[\uAC00-\uD7AF\u1100-\u11FF\u3130-\u318F]+/g;
const OTHERS = /[\u4E00-\u9FFF\w]+/g;

const tokensOf = (text: string): string[] => [
  ...(text.match(HANGUL) ?? []),
  ...(text.match(OTHERS) ?? []),
];

/**
 * Ranks a Korean word by its tokens. The texts are the headword, its Chinese meaning, its
 * characters and its Korean meaning.
 */
export function koreanWord(texts: readonly string[], query: string): number | undefined {
  if (!holds(texts, query)) return undefined;
  const [word = '', chinese = '', characters = '', korean = ''] = texts;
  const equal = (text: string) => tokensOf(text).includes(query);
  const begins = (text: string) => tokensOf(text).some((token) => token.startsWith(query));
  const tests = [
    word === query || equal(word),
    begins(word),
    equal(chinese),
    begins(chinese),
    query.length > 1 && characters.includes(query),
    equal(korean),
    begins(korean),
    chinese.includes(query),
    true,
  ];
  return tests.indexOf(true);
}

/** Ranks the character before its reading for a Chinese query, the reading first for a Latin one. */
export function characterEntry(texts: readonly string[], typed: string): number | undefined {
  const query = withU(typed);
  const [character = '', reading = '', meaning = ''] = texts;
  const order = /^[a-zà-ǜ]+$/i.test(query)
    ? [reading, character, meaning]
    : [character, reading, meaning];
  const place = order.findIndex((text) => text.includes(query));
  if (place < 0) return undefined;
  return place * CLOSENESS + (closeness(order[place] as string, query) ?? 0);
}
