export interface CSVForm {
  /**
   * Each line is a row, so that an unpaired quote spoils no other row. With "mostly", a cell still
   * goes on in later lines if it is quoted from its beginning to its end.
   */
  byLine?: boolean | 'mostly';
  /** Gives the names of the columns, by the headings in the first row. */
  namesFor?: (headings: readonly string[]) => readonly string[];
}

/** A CSV text that is parted into rows, which are read only when they are needed. */
export interface CSVTable {
  /** The text of each row, not read yet. */
  lines: readonly string[];
  rowsOf: (lines: readonly string[]) => Record<string, string>[];
}

/** Whether a cell goes on after a line: the number of quotes in it is odd. */
function leavesOpen(line: string): boolean {
  let isOpen = false;
  for (let at = line.indexOf('"'); at >= 0; at = line.indexOf('"', at + 1)) isOpen = !isOpen;
  return isOpen;
}

/** The beginning of a quoted cell that goes on in a later line, and its end there. */
const BEGINS_CELL = /(^|,)\s*"[^"]*$/;
const ENDS_CELL = /^[^"]*"\s*(,|$)/;

const isWholeCell = (first: string, last = ''): boolean =>
  BEGINS_CELL.test(first.replaceAll('""', '')) && ENDS_CELL.test(last.replaceAll('""', ''));

/** The last line of the row that begins in this line. */
function endOfRow(lines: readonly string[], begin: number, byLine: CSVForm['byLine']): number {
  const line = lines[begin] as string;
  if (!leavesOpen(line)) return begin;
  let end = begin + 1;
  while (end < lines.length && !leavesOpen(lines[end] as string)) end++;
  return byLine && !isWholeCell(line, lines[end]) ? begin : end;
}

/** The rows of a text: each line, with the further lines that its last cell goes on in. */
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

/** A cell that is quoted as a whole, even if it holds commas and quotes of its own. */
const QUOTED_CELL = /(^|,)"((?:[^"]|"")*|(?:[^,]|,(?!"))*?)"(?=,|$)/g;

/** Doubles the quotes that stand alone within a quoted cell: they belong to its text. */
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

/** Copies the cells: one cut out of a text would keep the whole text in memory. */
const ownCells = (rows: string[][]): string[][] => JSON.parse(JSON.stringify(rows));

const isFilled = (cells: readonly string[]): boolean => cells.length > 1 || Boolean(cells[0]);

function toRow(names: readonly string[], cells: readonly string[]): Record<string, string> {
  const row: Record<string, string> = {};
  names.forEach((name, place) => (row[name] = cells[place] ?? ''));
  if (row.pos) row.word_class = row.pos;
  return row;
}

/**
 * Opens a CSV text, whose first row names the columns. Cells are trimmed, missing ones are "", a
 * part of speech is also known as `word_class`.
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
