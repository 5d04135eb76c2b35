import { access, mkdir, open, rename, rm, type FileHandle } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { randomHex } from '../accounts/secrets';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { isOvertaken } from '../overtaken';

/** Where the uploads lie, beside a database that is a file. */
export const uploadsIn = (dataDir: string): string => join(dataDir, 'files');

/** Files on their way; no address leads into a folder whose name begins with a dot. */
export const INCOMING = '.incoming';

type Content = Iterable<Buffer> | AsyncIterable<Buffer>;
type Storage = Pick<Backend, 'db' | 'uploadsDir'>;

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

/** Makes a new name in a folder last; where folders can't be flushed, the system sees to it. */
async function flushFolder(path: string): Promise<void> {
  const folder = await open(path).catch(() => undefined);
  await folder?.sync().catch(() => {});
  await folder?.close();
}

/**
 * Writes a file as it comes and gives it its place when it is whole; one of the same path is
 * replaced. What is broken off or refused is removed. `describe` decides by what came.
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

    // The row last: whoever finds it counts on the file, whenever the server was killed.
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

/** Whether a file can be had: its row alone may be left of it. */
export async function isStored({ db, uploadsDir }: Storage, path: string): Promise<boolean> {
  const known = db.selectFrom('files').select('path').where('path', '=', path);
  if (!(await known.executeTakeFirst())) return false;
  return access(join(uploadsDir, path)).then(
    () => true,
    () => false,
  );
}

/** Removes stored files. Without their rows they are served to nobody, even while they still lie there. */
export async function removeFiles({ db, uploadsDir }: Storage, paths: string[]): Promise<void> {
  await db.deleteFrom('files').where('path', 'in', paths).execute();
  await Promise.all(paths.map((path) => rm(join(uploadsDir, path), { force: true })));
}

export const removeFile = (storage: Storage, path: string): Promise<void> =>
  removeFiles(storage, [path]);
