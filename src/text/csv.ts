import { promiseTimeout } from '@vueuse/core';
import Papa from 'papaparse';
import type { Row } from './record';

/** About 10 ms of work on a phone; between two batches the screen can move. */
const BATCH = 2000;

/** Cut out of a text, a cell would keep the whole text in memory for as long as it lives. */
const ownCells = (rows: string[][]): string[][] => JSON.parse(JSON.stringify(rows));

/**
 * The rows of a CSV text by the names in its first row. Cells are trimmed, missing ones are "",
 * a part of speech is also known as `word_class`.
 */
export async function parseCSVRows(text: string): Promise<Row[]> {
  const rows: Row[] = [];
  let names: string[] | undefined;
  let rest = text.replace(/^\uFEFF/, '');
  while (rest) {
    const { data, meta } = Papa.parse<string[]>(rest, {
      delimiter: ',',
      newline: '\n',
      preview: BATCH,
      // The fast mode would cut up the whole rest for every batch.
      fastMode: false,
    });
    for (const cells of ownCells(data)) {
      if (cells.length === 1 && !cells[0]?.trim()) continue;
      if (names) rows.push(toRow(names, cells));
      else names = cells.map((name) => name.trim());
    }
    rest = meta.truncated ? rest.slice(meta.cursor) : '';
    if (rest) await promiseTimeout(0);
  }
  return rows;
}

function toRow(names: readonly string[], cells: readonly string[]): Row {
  const row: Record<string, string> = {};
  for (const [place, name] of names.entries()) row[name] = cells[place]?.trim() ?? '';
  if (row.pos) row.word_class = row.pos;
  return row;
}
