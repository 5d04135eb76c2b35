import { promiseTimeout } from '@vueuse/core';
import { distance } from 'fastest-levenshtein';
import { ranked } from './ranked';

const BATCH = 10_000;
const ALIKE = 0.6;
const VERY_ALIKE = 0.8;

/** The letters of a text as bits: a letter that two texts don't share costs a change. */
function lettersOf(text: string): number {
  let letters = 0;
  for (let place = 0; place < text.length; place++) letters |= 1 << (text.charCodeAt(place) & 31);
  return letters;
}

function countOf(bits: number): number {
  let count = 0;
  for (let rest = bits; rest; rest &= rest - 1) count++;
  return count;
}

/** How alike two texts are, from 0 to 1: the share of characters that stay. */
export const likeness = (a: string, b: string): number => {
  const longer = Math.max(a.length, b.length);
  return longer === 0 ? 1 : 1 - distance(a, b) / longer;
};

/** Equal, begins with, ends with, contains, very alike, alike. */
function tierOf(text: string, letters: number, query: string, queryLetters: number) {
  if (!text) return undefined;
  const place = text.indexOf(query);
  if (place === 0) return text.length === query.length ? 0 : 1;
  if (place > 0) return text.endsWith(query) ? 2 : 3;
  // The edit distance is slow: most texts are told apart by their length and letters.
  const most = Math.floor((1 - ALIKE) * Math.max(text.length, query.length) + 1e-9);
  if (Math.abs(text.length - query.length) > most) return undefined;
  if (countOf(queryLetters & ~letters) > most || countOf(letters & ~queryLetters) > most) {
    return undefined;
  }
  const alike = likeness(text, query);
  if (alike >= VERY_ALIKE) return 4;
  return alike >= ALIKE - 1e-9 ? 5 : undefined;
}

/**
 * Prepares entries for a search that forgives a slip; each is a list of texts in lower case, of
 * which the best one counts.
 */
export async function searchableAlike<T>(
  entries: readonly T[],
  textsOf: (entry: T) => readonly string[],
): Promise<(query: string) => T[]> {
  const texts: (readonly string[])[] = [];
  const letters: number[][] = [];
  for (const [place, entry] of entries.entries()) {
    const own = textsOf(entry);
    texts.push(own);
    letters.push(own.map(lettersOf));
    if (place % BATCH === BATCH - 1) await promiseTimeout(0);
  }
  return (query) => {
    const queryLetters = lettersOf(query);
    return ranked(entries, (_, place) => {
      let best: number | undefined;
      for (const [index, text] of (texts[place] ?? []).entries()) {
        const tier = tierOf(text, letters[place]?.[index] ?? 0, query, queryLetters);
        if (tier !== undefined && (best === undefined || tier < best)) best = tier;
      }
      return best;
    });
  };
}
