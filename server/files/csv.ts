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

const textOf = (cell = ''): string =>
  cell.replaceAll(COMMA, ',').replaceAll(LINE_FEED, '\n').trim();

/** The rows of a CSV text by the names in its first row, read as the app reads it. */
export function readCsv(text: string): Record<string, string>[] {
  const lines = withoutQuotes(text)
    .split('\n')
    .filter((line) => line.trim());
  const [names = [], ...rows] = lines.map((line) => line.split(','));
  return rows.map((cells) =>
    Object.fromEntries(names.map((name, place) => [textOf(name), textOf(cells[place])])),
  );
}
