/**
 * The order of a course's words and their division into levels, kept in `courses/`. Planned levels
 * stay as they are: somebody who has passed one has learned its words.
 */
import type { Word } from './entry';

/** Units of lessons of words, by name; a unit without lessons is a page to copy by hand. */
export type Plan = string[][][];

const NEW_WORDS = 8;
const LESSONS_A_UNIT = 2;
const UNITS_A_PAGE = 5;

const quoted = ({ word }: Word) => `“${word}”`;

/** A word's name in the plan: its shared meaning, which outlasts a new spelling, else itself. */
export const nameOf = (word: Word): string => word.meaning || quoted(word);

/** Divides a list into parts of at most `most` entries, all about equally long. */
function divide<T>(list: readonly T[], most: number): T[][] {
  const parts = Math.ceil(list.length / most);
  const seam = (part: number) => Math.round((part * list.length) / parts);
  return Array.from({ length: parts }, (_, part) => list.slice(seam(part), seam(part + 1)));
}

const rename = (plan: Plan, change: (name: string) => string): Plan =>
  plan.map((lessons) => lessons.map((names) => names.map(change)));

/** The plan with all words: new ones take the places of those that went, then new levels at the end. */
export function continuePlan(plan: Plan, words: readonly Word[]): Plan {
  const names = new Set(words.map(nameOf));
  // A word that was given a shared meaning since is still the same word.
  const planned = new Set(plan.flat(2));
  const renamed = new Map(
    words.filter((word) => !planned.has(nameOf(word))).map((word) => [quoted(word), nameOf(word)]),
  );
  const known = rename(plan, (name) => (names.has(name) ? name : (renamed.get(name) ?? name)));

  const taken = new Set(known.flat(2));
  const added = [...names].filter((name) => !taken.has(name));
  // If there is no new word, the old name keeps the place for a later one.
  const filled = rename(known, (name) => (names.has(name) ? name : (added.shift() ?? name)));
  const units = divide(divide(added, NEW_WORDS), LESSONS_A_UNIT);
  return [...filled, ...divide(units, UNITS_A_PAGE).flatMap((chapter) => [...chapter, []])];
}
