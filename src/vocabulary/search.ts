import { ranked } from './ranked';
import { first, type Names, type Row } from './record';

const BATCH = 10_000;

const pause = () => new Promise((resolve) => setTimeout(resolve));

/** A text without capitals is shared with its row, so that it costs no memory. */
function lowerCased(text: string): string {
  const lower = text.toLowerCase();
  return lower === text ? text : lower;
}

/**
 * Prepares rows for searching; the function gives the hits of a query, best first. A row ranks by
 * the first group of columns that holds the query, and in a group by equal, begins with, contains.
 */
export async function searchable(
  rows: readonly Row[],
  groups: readonly (readonly Names[])[],
): Promise<(query: string) => Row[]> {
  const columns = groups.flatMap((group, place) =>
    group.map((names) => ({ names, bestTier: place * 3, texts: [] as string[] })),
  );
  for (const [place, row] of rows.entries()) {
    for (const { names, texts } of columns) texts.push(lowerCased(first(row, names)));
    if (place % BATCH === BATCH - 1) await pause();
  }

  return (query) => {
    const sought = query.trim().toLowerCase();
    return ranked(rows, (_, place) => {
      let tier: number | undefined;
      for (const { bestTier, texts } of columns) {
        if (tier !== undefined && tier < bestTier) break;
        const text = texts[place] as string;
        const found = text.indexOf(sought);
        if (found < 0) continue;
        const own = bestTier + (found > 0 ? 2 : text.length > sought.length ? 1 : 0);
        if (tier === undefined || own < tier) tier = own;
      }
      return tier;
    });
  };
}
