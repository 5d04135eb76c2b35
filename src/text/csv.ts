import { inPieces } from './inPieces';
import type { Row } from './record';

/** Stand for a comma and a line feed that belong to a cell. */
const COMMA = '\u0001';
const LINE_FEED = '\u0002';

/** Quotes may begin and end anywhere in a cell; within them two stand for one. */
const withoutQuotes = (text: string): string =>
  text
    .split('"')
    .map((part, place, { length }) => {
      const isQuoted = place % 2 === 1;
      if (isQuoted) return part.replaceAll(',', COMMA).replaceAll('\n', LINE_FEED);
      const isBetween = place > 0 && place < length - 1;
      return part || (isBetween ? '"' : '');
    })
    .join('');

/** A quoted cell that is the whole of it; one that holds commas and quotes of its own too. */
const QUOTED_CELL = /(^|,)"((?:[^"]|"")*|(?:[^,]|,(?!"))*?)"(?=,|$)/g;

/** A quote that stands alone within a quoted cell belongs to its text. */
const withPairedQuotes = (line: string): string =>
  line.replace(
    QUOTED_CELL,
    (_, before: string, cell: string) => `${before}"${cell.replace(/""?/g, '""')}"`,
  );

/** Cut out of a text, a cell would keep the whole text in memory for as long as it lives. */
const ownCells = (rows: string[][]): string[][] => JSON.parse(JSON.stringify(rows));

const textOf = (cell = ''): string =>
  cell.replaceAll(COMMA, ',').replaceAll(LINE_FEED, '\n').trim();

export interface CSVForm {
  /** No cell goes on in the next line, so that an odd quote costs no more than its own one. */
  byLine?: boolean;
  /** The names of the columns, for what the first row says. */
  namesFor?: (headings: readonly string[]) => readonly string[];
}

/**
 * The rows of a CSV text by the names in its first row. Cells are trimmed, missing ones are "",
 * a part of speech is also known as `word_class`.
 */
export async function parseCSVRows(
  text: string,
  { byLine, namesFor = (headings) => headings }: CSVForm = {},
): Promise<Row[]> {
  const rows: Row[] = [];
  let names: readonly string[] | undefined;
  const whole = text.replace(/^\uFEFF/, '');
  const lines = (byLine ? whole : withoutQuotes(whole)).split('\n');
  const read = (line: string) => (byLine ? withoutQuotes(withPairedQuotes(line.trim())) : line);
  await inPieces(lines, (piece) => {
    const filled = piece.filter((line) => line.trim());
    for (const cells of ownCells(filled.map((line) => read(line).split(',')))) {
      if (names) rows.push(toRow(names, cells));
      else names = namesFor(cells.map(textOf));
    }
  });
  return rows;
}

function toRow(names: readonly string[], cells: readonly string[]): Row {
  const row: Record<string, string> = {};
  for (const [place, name] of names.entries()) row[name] = textOf(cells[place]);
  if (row.pos) row.word_class = row.pos;
  return row;
}
