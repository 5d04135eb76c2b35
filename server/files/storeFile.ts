import type { SelectQueryBuilder } from 'kysely';
import { access, mkdir, open, rename, rm, type FileHandle } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { randomHex } from '../accounts/secrets';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import type { Tables } from '../database';
import { isOvertaken } from '../overtaken';

/** Where the uploads lie, beside a database that is a file. */
export const uploadsIn = (dataDir: string): string => join(dataDir, 'files');

/** Files on their way; no address leads into a folder whose name begins with a dot. */
export const INCOMING = '.incoming';

type Content = Iterable<Buffer> | AsyncIterable<Buffer>;
export type Storage = Pick<Backend, 'db' | 'uploadsDir'>;

interface Description {
  path: string;
  type: string;
}

type Describe = (file: FileHandle) => Description | Promise<Description>;

async function write(path: string, content: Content, describe: Describe) {
  const file = await open(path, 'wx+');
  try {
    for await (const part of content) await file.appendFile(part);
    const description = await describe(file);
    await file.sync();
    const { size } = await file.stat();
    return { ...description, size };
  } finally {
    await file.close();
  }
}

/** Makes a new file name outlast a power cut, where the system can flush folders. */
async function flushFolder(path: string): Promise<void> {
  const folder = await open(path).catch(() => undefined);
  await folder?.sync().catch(() => {});
  await folder?.close();
}

/**
 * Writes a file as it arrives, and moves it to its path when it is whole, over an older one.
 * `describe` sees what was written and gives the path, or refuses it; then the file is removed.
 */
export async function storeFile(
  { db, uploadsDir, now }: Backend,
  content: Content,
  owner: string | null,
  describe: Describe,
): Promise<string> {
  const incoming = join(uploadsDir, INCOMING, randomHex(16));
  await mkdir(dirname(incoming), { recursive: true });
  try {
    const { path, type, size } = await write(incoming, content, describe);
    const place = join(uploadsDir, path);
    const isNewFolder = await mkdir(dirname(place), { recursive: true });
    await rename(incoming, place);
    await flushFolder(dirname(place));
    if (isNewFolder) await flushFolder(uploadsDir);

    // The row comes last: if the server is killed before, no row names a missing file.
    const row = { owner, type, size, time: now() };
    await db
      .insertInto('files')
      .values({ path, ...row })
      .onConflict((conflict) => conflict.column('path').doUpdateSet(row))
      .execute()
      .catch(async (error: Error) => {
        if (owner) await rm(place, { force: true });
        // His account was deleted while he sent the file.
        throw isOvertaken(error) ? new Refusal(401, 'sessionExpired') : error;
      });
    return path;
  } finally {
    await rm(incoming, { force: true });
  }
}

/** Whether both a file and its row are there. */
export async function isStored({ db, uploadsDir }: Storage, path: string): Promise<boolean> {
  const known = db.selectFrom('files').select('path').where('path', '=', path);
  if (!(await known.executeTakeFirst())) return false;
  return access(join(uploadsDir, path)).then(
    () => true,
    () => false,
  );
}

/** Removes files. Without its row a file is served to nobody, even while it is still there. */
export async function removeFiles({ db, uploadsDir }: Storage, paths: string[]): Promise<void> {
  await db.deleteFrom('files').where('path', 'in', paths).execute();
  await Promise.all(paths.map((path) => rm(join(uploadsDir, path), { force: true })));
}

export const removeFile = (storage: Storage, path: string): Promise<void> =>
  removeFiles(storage, [path]);

/**
 * Removes all files that a query finds, with the recordings and drawings that are made of them: a few
 * at a time, so that other callers get their turn.
 */
export async function removeAll<Table extends keyof Tables>(
  storage: Storage,
  files: SelectQueryBuilder<Tables, Table, { path: string }>,
): Promise<void> {
  for (;;) {
    const paths = (await files.limit(100).execute()).map(({ path }) => path);
    if (paths.length === 0) return;
    await storage.db.deleteFrom('recordings').where('audio', 'in', paths).execute();
    await storage.db.deleteFrom('writings').where('image', 'in', paths).execute();
    await removeFiles(storage, paths);
    await setImmediate();
  }
}
