import { distance } from 'fastest-levenshtein';
import { first, type Names, type Row } from './record';
import { BORDER, mark, marked, NO_TIER, readColumn, readQuery, type Column } from './search';

const ALIKE = 0.6;
const VERY_ALIKE = 0.8;
/** The best tier of a cell that doesn't hold the query, but resembles it. */
const SLIPS = 8;

/**
 * The letters of a text as bits: a letter that only one of two texts has costs at least one change.
 */
function lettersOf(text: string, from = 0, to = text.length): number {
  let letters = 0;
  for (let place = from; place < to; place++) letters |= 1 << (text.charCodeAt(place) & 31);
  return letters;
}

function countOf(bits: number): number {
  const pairs = bits - ((bits >>> 1) & 0x55555555);
  const fours = (pairs & 0x33333333) + ((pairs >>> 2) & 0x33333333);
  return (((fours + (fours >>> 4)) & 0x0f0f0f0f) * 0x01010101) >>> 24;
}

interface AlikeColumn extends Column {
  /** The letters of each row's cell. */
  letters: Int32Array;
}

async function readAlike(rows: readonly Row[], names: Names): Promise<AlikeColumn> {
  const column = await readColumn(rows, (row) => first(row, names));
  const { text, starts } = column;
  const letters = Int32Array.from(rows, (_, row) =>
    lettersOf(text, starts[row], (starts[row + 1] as number) - BORDER.length),
  );
  return { ...column, letters };
}

/**
 * Ranks cells that differ from the query by a slip. Length and letters rule out most cells quickly.
 */
function markAlike(tiers: Uint8Array, column: AlikeColumn, query: string): void {
  const { text, starts, letters } = column;
  const asked = lettersOf(query);
  const { length } = query;
  for (let row = 0; row < letters.length; row++) {
    if ((tiers[row] as number) < SLIPS) continue;
    const start = starts[row] as number;
    const own = (starts[row + 1] as number) - start - BORDER.length;
    const longer = own > length ? own : length;
    const most = (1 - ALIKE) * longer + 1e-9;
    if (longer - (own > length ? length : own) > most) continue;
    const others = letters[row] as number;
    if (countOf(asked & ~others) > most || countOf(others & ~asked) > most) continue;
    const changes = distance(text.slice(start, start + own), query);
    if (changes > most) continue;
    const tier = 1 - changes / longer >= VERY_ALIKE ? SLIPS : SLIPS + 1;
    if (tier < (tiers[row] as number)) tiers[row] = tier;
  }
}

/** Prepares rows for a search that forgives a slip; the best of a row's cells counts. */
export async function searchableAlike(
  rows: readonly Row[],
  names: readonly Names[],
): Promise<(query: string) => Row[]> {
  const columns: AlikeColumn[] = [];
  for (const column of names) columns.push(await readAlike(rows, column));
  return (query) => {
    const best = new Uint8Array(rows.length).fill(NO_TIER);
    for (const column of columns) mark(best, column, query, [0, 1, 2, 3]);
    const { sought } = readQuery(query);
    // In a word of two letters, a wrong one isn't a slip.
    if (sought.length > 2) for (const column of columns) markAlike(best, column, sought);
    return marked(rows, best);
  };
}
