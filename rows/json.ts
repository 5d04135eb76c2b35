import { isRecord, type Row } from './row';

/**
 * Word lists come as a list, as a record that holds the list, or as a record of rows, maybe with
 * some words about itself. A row can be a list, whose first entry is the word.
 */
export function rowsOf(data: unknown): Row[] {
  if (Array.isArray(data)) return data;
  if (!isRecord(data)) return [];
  for (const name of ['data', 'records', 'entries', 'characters', '条目']) {
    if (isRecord(data[name])) return rowsOf(data[name]);
  }
  const values = Object.values(data);
  const [only, ...others] = values.filter(isRecord);
  if (Array.isArray(only) && only.every(isRecord) && others.length === 0) return only;
  const rows = values.map((value) => (Array.isArray(value) ? value[0] : value)).filter(isRecord);
  return rows.length > 0 || values.length === 0 ? rows : [data];
}
