import { promiseTimeout } from '@vueuse/core';
import type { Row } from '@/text/record';
import { PATIENCE_WITHOUT_HITS } from '@/vocabulary/findByMeaning';
import { loadOwed } from '@/vocabulary/meanings';

type Find = (query: string) => readonly Row[];

/** A search through texts of which some may still be on their way. */
interface Growing {
  find: Find;
  /** Ends when all texts that could be had are read. */
  whole: () => Promise<unknown>;
  /** Differs when more texts have been read. */
  version: () => unknown;
}

interface Source {
  load: () => Promise<unknown>;
  /** Differs when `load` has brought more texts. */
  known: () => unknown;
  /** What `known` was before the first texts were read. */
  seen?: unknown;
}

/** Reads all texts anew when more have come; until they are read, the search goes on as it was. */
export function growing(
  first: Find,
  read: () => Promise<Find>,
  { load, known, seen }: Source,
): Growing {
  let find = first;
  let reading = Promise.resolve();
  const loading = load();
  async function whole() {
    await Promise.all([loading, loadOwed()]);
    if (known() !== seen) {
      seen = known();
      reading = reading.then(async () => void (find = await read()));
    }
    return reading;
  }
  void whole();
  return { find: (query) => find(query), whole, version: () => find };
}

/**
 * Answers at once if the answer can be completed when more texts are there. Only where there are no
 * hits the screen waits for a moment.
 */
export async function answer(
  ask: () => Promise<readonly Row[]>,
  { whole, version }: Growing,
  complete?: (rows: readonly Row[]) => void,
): Promise<readonly Row[]> {
  const before = version();
  const patience = promiseTimeout(PATIENCE_WITHOUT_HITS);
  const hits = await ask();
  const later = whole().then(() => (version() === before ? hits : ask()));
  if (!complete) return later;
  void later.then((rows) => rows !== hits && complete(rows));
  if (hits.length > 0) return hits;
  return Promise.race([later, patience.then(() => hits)]);
}
