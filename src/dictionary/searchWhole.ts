import { promiseTimeout } from '@vueuse/core';
import type { Search } from '@/languages/dictionary';
import type { Row } from '@/text/record';

/** Milliseconds in which the other words come on a good line. */
const PATIENCE = 600;

/**
 * Searches all words of a dictionary, of which some come later. If they take long, those that are `here`
 * answer meanwhile, and stay where they are when others come behind them; where these have no hit, the
 * search waits for the others.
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
    if (search === whole) return search(query, complete);
    let shown: readonly Row[] = [];
    const addBehind = (rows: readonly Row[]) => {
      shown = [...new Set([...shown, ...rows])];
      complete?.(shown);
    };
    // Where nothing is shown, the answer comes from all words, and no late one from these alone.
    shown = await search(query, (rows) => shown.length > 0 && addBehind(rows));
    if (shown.length === 0) return (await preparing)(query, complete);
    void preparing.then((search) => search(query, addBehind)).then(addBehind);
    return shown;
  };
}
