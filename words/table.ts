import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import Papa from 'papaparse';

export type Cells = Record<string, string>;

/** A place named from this folder. */
export const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** The rows of a CSV file of this folder. */
export const table = (path: string): Cells[] =>
  Papa.parse<Cells>(readFileSync(at(path), 'utf8'), { header: true, skipEmptyLines: true }).data;
