import { promiseTimeout } from '@vueuse/core';
import { ranked } from './ranked';
import { first, type Names, type Row } from './record';

const BATCH = 10_000;

/**
 * One column of all rows, in lower case and as one text: looking through it once is several times
 * faster than looking into each row.
 */
export interface Column {
  /** The tier of a cell that equals the query; the next two begin with it, and contain it. */
  bestTier: number;
  text: string;
  /** Where each row's cell begins; one more at the end. */
  starts: Uint32Array;
}

/** Stands between two cells, so that no query matches over their border. */
export const BORDER = '\0';
export const NO_TIER = 255;

export async function readColumn(
  rows: readonly Row[],
  names: Names,
  bestTier = 0,
): Promise<Column> {
  const starts = new Uint32Array(rows.length + 1);
  const batches: string[] = [];
  let length = 0;
  for (let from = 0; from < rows.length; from += BATCH) {
    const cells = rows.slice(from, from + BATCH).map((row) => first(row, names).toLowerCase());
    for (const [place, cell] of cells.entries()) {
      length += cell.length + BORDER.length;
      starts[from + place + 1] = length;
    }
    batches.push(cells.join(BORDER), BORDER);
    if (from + BATCH < rows.length) await promiseTimeout(0);
  }
  return { bestTier, text: batches.join(''), starts };
}

/** Notes the tier of each row whose cell holds the query, where the row has no better one. */
function mark(tiers: Uint8Array, { bestTier, text, starts }: Column, sought: string): void {
  let row = 0;
  let found = text.indexOf(sought);
  while (found >= 0) {
    while ((starts[row + 1] as number) <= found) row++;
    const start = starts[row] as number;
    const next = starts[row + 1] as number;
    const isWhole = next - start - BORDER.length === sought.length;
    const tier = bestTier + (found > start ? 2 : isWhole ? 0 : 1);
    if (tier < (tiers[row] as number)) tiers[row] = tier;
    found = text.indexOf(sought, next);
  }
}

/**
 * Prepares rows for searching; the function gives the hits of a query, best first. A row ranks by
 * the first group of columns that holds the query, and in a group by equal, begins with, contains.
 */
export async function searchable(
  rows: readonly Row[],
  groups: readonly (readonly Names[])[],
): Promise<(query: string) => Row[]> {
  const columns: Column[] = [];
  for (const [place, group] of groups.entries()) {
    for (const names of group) columns.push(await readColumn(rows, names, place * 3));
  }
  return (query) => {
    const sought = query.trim().toLowerCase();
    const tiers = new Uint8Array(rows.length).fill(NO_TIER);
    for (const column of columns) mark(tiers, column, sought);
    return ranked(rows, (_, place) => (tiers[place] === NO_TIER ? undefined : tiers[place]));
  };
}
