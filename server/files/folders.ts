import type { ExpressionBuilder } from 'kysely';
import { opendir, readdir } from 'node:fs/promises';
import { join } from 'node:path';
import type { Backend } from '../backend';
import type { Tables } from '../database';
import { groupsOf } from '../groupsOf';

type Storage = Pick<Backend, 'db' | 'uploadsDir'>;

/** Files that are looked up together; other callers get their turn between two parts. */
export const PART = 500;

/**
 * The end of the range of paths of a folder's files, whose names are hexadecimal. In the order of
 * many languages "/" hardly counts: there `chat0` comes before `chat/0a`.
 */
export const endOf = (folder: string): string => `${folder}/z`;

/** Finds the pictures of guests. Other files without an account are the server's own. */
export const ofGuests = ({ and, eb }: ExpressionBuilder<Tables, 'files'>) =>
  and([eb('owner', 'is', null), eb('path', '>', 'feedback/'), eb('path', '<', endOf('feedback'))]);

/** The folders that hold the uploads. */
export async function foldersIn(uploadsDir: string): Promise<string[]> {
  const entries = await readdir(uploadsDir, { withFileTypes: true }).catch(() => []);
  return entries.filter((entry) => entry.isDirectory()).map(({ name }) => name);
}

interface Part {
  paths: string[];
  /** The paths that have no row in `files`. */
  unknown: string[];
}

/** Looks for the files of a folder in the database, part by part. */
export async function* lookUp({ db, uploadsDir }: Storage, folder: string): AsyncGenerator<Part> {
  for await (const entries of groupsOf(await opendir(join(uploadsDir, folder)), PART)) {
    const paths = entries.map(({ name }) => `${folder}/${name}`);
    const rows = await db.selectFrom('files').select('path').where('path', 'in', paths).execute();
    const known = new Set(rows.map(({ path }) => path));
    yield { paths, unknown: paths.filter((path) => !known.has(path)) };
  }
}

export async function count(parts: AsyncIterable<Part>, most = Infinity) {
  const counts = { all: 0, unknown: 0 };
  for await (const { paths, unknown } of parts) {
    counts.all += paths.length;
    counts.unknown += unknown.length;
    if (counts.all >= most) break;
  }
  return counts;
}
