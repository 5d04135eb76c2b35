import { isRecord, type Row } from '../../rows/row';

export { isRecord, type Row };

/**
 * Names of fields, the preferred one first. A name can lead into a record or a list of records
 * ("fullData.character", "senses.zhs").
 */
export type Names = readonly string[];

function find(value: unknown, path: string): unknown {
  if (Array.isArray(value)) return value.map((item) => find(item, path)).filter(Boolean);
  if (!isRecord(value)) return undefined;
  if (path in value) return value[path];
  const dot = path.indexOf('.');
  return dot < 0 ? undefined : find(value[path.slice(0, dot)], path.slice(dot + 1));
}

const isEmpty = (value: unknown) => !value || (Array.isArray(value) && value.length === 0);

/** The value of the first field that isn't empty. */
export function firstValue(record: unknown, names: Names): unknown {
  for (const name of names) {
    const value = find(record, name);
    if (!isEmpty(value)) return value;
  }
  return undefined;
}

function textOf(value: unknown): string {
  if (Array.isArray(value)) return value.map(textOf).filter(Boolean).join('；');
  return isEmpty(value) || isRecord(value) ? '' : String(value);
}

/** The text of the first field that isn't empty, else "". */
export const first = (record: unknown, names: Names): string => textOf(firstValue(record, names));

/** The list that a cell holds as JSON text; any other cell as it is. */
export function unpacked(cell: unknown): unknown {
  if (typeof cell !== 'string' || !cell.startsWith('[')) return cell;
  try {
    return JSON.parse(cell);
  } catch {
    return cell;
  }
}

/** The texts of a cell that holds several; a blank one keeps its place. */
export const slots = (cell: unknown, separator: string): string[] =>
  typeof cell === 'string' ? cell.split(separator).map((text) => text.trim()) : [];

/** The texts of a cell that holds several, without blank ones; a list as it is. */
export function pieces(cell: unknown, separator: string): unknown[] {
  const list = unpacked(cell);
  return Array.isArray(list) ? list : slots(list, separator).filter(Boolean);
}

/** The texts of numbered columns, each under the first of its names: "释义1", "释义2" … */
export const numbered = (row: Row, ...names: Names): string[] =>
  Array.from({ length: 11 }, (_, index) =>
    first(
      row,
      names.map((name) => `${name}${index + 1}`),
    ),
  ).filter(Boolean);
