import { basename, join } from 'node:path';
import { openCSV } from '../rows/csv';
import { rowsOf } from '../rows/json';
import type { Row } from '../rows/row';
import { oncePerVersion } from './files/contentFile';
import { csvForm, wordListPaths } from './languages';

interface WordList {
  rows: Row[];
  /** Each row's texts in lower case, made at the first search. */
  searched?: string[];
}

/** The rows of a CSV file, which bears the name of its language. */
function readCSV(text: string, path: string): Row[] {
  const { lines, rowsOf } = openCSV(text, csvForm(basename(path, '.csv')));
  return rowsOf(lines);
}

const readList = oncePerVersion((text, path): WordList => ({
  rows: path.endsWith('.json') ? rowsOf(JSON.parse(text)) : readCSV(text, path),
}));

/** The vocabulary of a name, from the first path that has a file; without one, no rows. */
async function findList(contentDir: string, name: string): Promise<WordList> {
  for (const path of wordListPaths(name)) {
    const list = await readList(join(contentDir, path));
    if (list) return list;
  }
  return { rows: [] };
}

export const loadVocabulary = async (contentDir: string, name: string): Promise<Row[]> =>
  (await findList(contentDir, name)).rows;

const texts = (value: unknown): string[] => {
  if (typeof value === 'string') return /^https?:/.test(value) ? [] : [value.toLowerCase()];
  return typeof value === 'object' && value ? Object.values(value).flatMap(texts) : [];
};

/** All rows that hold the word in any column, in the order of the file. */
export async function searchVocabulary(
  contentDir: string,
  name: string,
  word: string,
): Promise<Row[]> {
  const query = word.trim().toLowerCase();
  if (!query) return [];
  const list = await findList(contentDir, name);
  const searched = (list.searched ??= list.rows.map((row) => texts(row).join('\n')));
  return list.rows.filter((_, index) => searched[index]?.includes(query));
}
