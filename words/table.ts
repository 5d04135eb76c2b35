import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { openCSV } from '../rows/csv';
import { textIn } from '../rows/text';

export type Cells = Record<string, string>;

/** A place named from this folder. */
export const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** The rows of a CSV file of this folder. */
export function table(path: string): Cells[] {
  const { lines, rowsOf } = openCSV(textIn(readFileSync(at(path))));
  return rowsOf(lines);
}
