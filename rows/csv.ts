export interface CSVForm {
  /**
   * No cell goes on in the next line, so that an odd quote costs no more than its own one. "mostly":
   * only a cell does that is quoted from its first sign to its last.
   */
  byLine?: boolean | 'mostly';
  /** The names of the columns, for what the first row says. */
  namesFor?: (headings: readonly string[]) => readonly string[];
}

/** A text whose lines are told apart, so that each part of it can be read when it is needed. */
export interface CSVTable {
  /** Each holds a row, as it is written. */
  lines: readonly string[];
  rowsOf: (lines: readonly string[]) => Record<string, string>[];
}

/** Whether a cell goes on behind a line: its quotes are odd in number. */
function leavesOpen(line: string): boolean {
  let isOpen = false;
  for (let at = line.indexOf('"'); at >= 0; at = line.indexOf('"', at + 1)) isOpen = !isOpen;
  return isOpen;
}

/** How a quoted cell begins that goes on in a later line, and how it ends there. */
const BEGINS_CELL = /(^|,)\s*"[^"]*$/;
const ENDS_CELL = /^[^"]*"\s*(,|$)/;

const isWholeCell = (first: string, last = ''): boolean =>
  BEGINS_CELL.test(first.replaceAll('""', '')) && ENDS_CELL.test(last.replaceAll('""', ''));

/** Where the row ends that begins in this line. */
function endOfRow(lines: readonly string[], begin: number, byLine: CSVForm['byLine']): number {
  const line = lines[begin] as string;
  if (!leavesOpen(line)) return begin;
  let end = begin + 1;
  while (end < lines.length && !leavesOpen(lines[end] as string)) end++;
  return byLine && !isWholeCell(line, lines[end]) ? begin : end;
}

/** The lines of a text, each with those that its last cell goes on in. */
function wholeLines(text: string, byLine: CSVForm['byLine']): readonly string[] {
  const lines = text.split('\n');
  if (byLine === true || !text.includes('"')) return lines;
  const whole: string[] = [];
  for (let begin = 0; begin < lines.length; begin++) {
    const end = endOfRow(lines, begin, byLine);
    whole.push(end > begin ? lines.slice(begin, end + 1).join('\n') : (lines[begin] as string));
    begin = end;
  }
  return whole;
}

/** Stands for a comma that belongs to a cell. */
const COMMA = '\u0001';

/** Quotes may begin and end anywhere in a cell; within them two stand for one. */
const withoutQuotes = (line: string): string =>
  line
    .split('"')
    .map((part, place, { length }) => {
      const isQuoted = place % 2 === 1;
      if (isQuoted) return part.replaceAll(',', COMMA);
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

function cellsOf(line: string, byLine: CSVForm['byLine']): string[] {
  if (!line.includes('"')) return line.split(',').map((cell) => cell.trim());
  return withoutQuotes(byLine ? withPairedQuotes(line.trim()) : line)
    .split(',')
    .map((cell) => cell.replaceAll(COMMA, ',').trim());
}

/** Cut out of a text, a cell would keep the whole text in memory for as long as it lives. */
const ownCells = (rows: string[][]): string[][] => JSON.parse(JSON.stringify(rows));

const isFilled = (cells: readonly string[]): boolean => cells.length > 1 || Boolean(cells[0]);

function toRow(names: readonly string[], cells: readonly string[]): Record<string, string> {
  const row: Record<string, string> = {};
  names.forEach((name, place) => (row[name] = cells[place] ?? ''));
  if (row.pos) row.word_class = row.pos;
  return row;
}

/**
 * A CSV text, its rows by the names in its first one. Cells are trimmed, missing ones are "", a part
 * of speech is also known as `word_class`.
 */
export function openCSV(
  text: string,
  { byLine, namesFor = (headings) => headings }: CSVForm = {},
): CSVTable {
  const read = (line: string) => cellsOf(line, byLine);
  const lines = wholeLines(text, byLine);
  const first = lines.findIndex((line) => isFilled(read(line)));
  const names = namesFor(read(lines[first] ?? ''));
  return {
    lines: lines.slice(first + 1),
    rowsOf: (some) => ownCells(some.map(read).filter(isFilled)).map((cells) => toRow(names, cells)),
  };
}
