import { join } from 'node:path';
import { oncePerVersion } from './files/contentFile';
import { readCsv } from './files/csv';
import { wordListPaths } from './languages';

export type Row = Record<string, unknown>;

interface WordList {
  rows: Row[];
  /** Each row's texts in lower case, made at the first search. */
  searched?: string[];
}

/** Word lists come as a list, as a record that holds the list, or as a record of rows. */
function readJson(text: string): Row[] {
  const content = JSON.parse(text) as Row | Row[];
  if (Array.isArray(content)) return content;
  const held =
    content.data ??
    content.records ??
    content.entries ??
    content.characters ??
    content.条目 ??
    content;
  return Object.values(held as Record<string, Row>);
}

const readList = oncePerVersion((text, path): WordList => ({
  rows: path.endsWith('.json') ? readJson(text) : readCsv(text),
}));

/** The vocabulary of a name, from the first of its places that has a file; none: no words. */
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
