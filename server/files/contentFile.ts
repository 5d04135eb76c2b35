import { readFile, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { textIn } from '../../rows/text';
import { Refusal } from '../answer';
import type { Backend } from '../backend';

export const readText = async (path: string): Promise<string> => textIn(await readFile(path));

/** Reads each version of a file once, however many ask for it at once; undefined if missing. */
export function oncePerVersion<T>(
  parse: (text: string, path: string) => T,
): (path: string) => Promise<T | undefined> {
  const known = new Map<string, { modified: number; content: Promise<T> }>();
  return async (path) => {
    const found = await stat(path).catch(() => undefined);
    if (!found) return undefined;
    const last = known.get(path);
    if (last?.modified === found.mtimeMs) return last.content;
    const content = readText(path)
      .then((text) => parse(text, path))
      .catch((cause) => {
        throw new Error(`${path} can't be read.`, { cause });
      });
    known.set(path, { modified: found.mtimeMs, content });
    content.catch(() => known.delete(path));
    return content;
  };
}

const readJson = oncePerVersion((text) => JSON.parse(text) as unknown);

type Store = Pick<Backend, 'contentDir'>;

/** A list of the content store; empty if its file is missing. */
export const loadList = async <T>({ contentDir }: Store, path: string): Promise<T[]> =>
  ((await readJson(join(contentDir, path))) ?? []) as T[];

/** A table that texts are converted with, as its file in the content store holds it. */
export async function loadTable<T>({ contentDir }: Store, path: string): Promise<T> {
  const table = await readJson(join(contentDir, path));
  if (!table) throw new Refusal(404, 'noConversionTable');
  return table as T;
}
