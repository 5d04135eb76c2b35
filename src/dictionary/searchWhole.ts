import { promiseTimeout } from '@vueuse/core';
import type { Search } from '@/languages/dictionary';
import type { Row } from '@/text/record';

/** Milliseconds for which a search waits for words that are still on their way. */
const PATIENCE = 2000;

/**
 * Searches all words of a dictionary, of which some come later. If they take long, those that are `here`
 * answer meanwhile; where these have no hit, the search waits for the others.
 */
export function searchWhole(
  here: readonly Row[],
  all: Promise<readonly Row[]>,
  prepare: (words: readonly Row[]) => Promise<Search>,
): Search {
  let whole: Search | undefined;
  const preparing = all.then(async (words) => (whole = await prepare(words)));
  const isLate = Promise.race([all.then(() => false), promiseTimeout(PATIENCE).then(() => true)]);
  const early = isLate.then((late) => (late ? prepare(here) : undefined));
  return async (query, complete) => {
    const search = whole ?? (await early) ?? (await preparing);
    const found = await search(query, complete);
    if (whole === search) return found;
    const answer = preparing.then((search) => search(query, complete));
    if (found.length === 0) return answer;
    if (complete) void answer.then(complete);
    return found;
  };
}
