import { isRecord, type Row } from './row';

/** A row can be a list, whose first entry is the word. */
const toRow = (value: unknown): unknown => (Array.isArray(value) ? value[0] : value);

const LISTS = ['data', 'records', 'entries', 'characters', '条目', 'words', 'rows'];

/**
 * Word lists come as a list, as a record that holds the list, or as a record of rows, maybe with
 * some words about itself.
 */
export function rowsOf(data: unknown): Row[] {
  if (Array.isArray(data)) return data.map(toRow).filter(isRecord);
  if (!isRecord(data)) return [];
  if (data.word) return [data];
  for (const name of LISTS) if (isRecord(data[name])) return rowsOf(data[name]);
  const values = Object.values(data);
  const [only, ...others] = values.filter(isRecord);
  if (Array.isArray(only) && only.every(isRecord) && others.length === 0) return only;
  return values.map(toRow).filter(isRecord);
}

/** The rows at the beginning of a JSON list that hasn't arrived whole yet. */
export function firstRowsOf(start: string): Row[] {
  const end = start.lastIndexOf('},');
  try {
    return rowsOf(JSON.parse(`${start.slice(0, end + 1)}]`));
  } catch {
    return [];
  }
}
