import { mkdir, open, readdir, rename, rm, stat } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { randomHex } from '../accounts/secrets';
import type { Backend } from '../backend';
import { HOUR } from '../time';

/** Files on their way; no address leads into a folder whose name begins with a dot. */
const INCOMING = '.incoming';
const START = 16;

type Content = Iterable<Buffer> | AsyncIterable<Buffer>;

async function write(path: string, content: Content): Promise<{ start: Buffer; size: number }> {
  const file = await open(path, 'wx');
  try {
    let start = Buffer.alloc(0);
    let size = 0;
    for await (const part of content) {
      if (start.length < START) start = Buffer.concat([start, part.subarray(0, START)]);
      size += part.length;
      await file.appendFile(part);
    }
    await file.sync();
    return { start, size };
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
 * replaced. What is broken off or refused is removed. `describe` decides by the first bytes.
 */
export async function storeFile(
  { db, uploadsDir, now }: Backend,
  content: Content,
  owner: string | null,
  describe: (start: Buffer) => { path: string; type: string },
): Promise<string> {
  const incoming = join(uploadsDir, INCOMING, randomHex(16));
  await mkdir(dirname(incoming), { recursive: true });
  try {
    const { start, size } = await write(incoming, content);
    const { path, type } = describe(start);
    const row = { owner, type, size, time: now() };
    // The row first: it refuses an owner whose account was deleted while he sent the file.
    await db
      .insertInto('files')
      .values({ path, ...row })
      .onConflict((conflict) => conflict.doUpdateSet(row))
      .execute();
    const place = join(uploadsDir, path);
    await mkdir(dirname(place), { recursive: true });
    await rename(incoming, place);
    await flushFolder(dirname(place));
    return path;
  } finally {
    await rm(incoming, { force: true });
  }
}

/** Removes a stored file. Without its row it is served to nobody, even while it still lies there. */
export async function removeFile({ db, uploadsDir }: Backend, path: string): Promise<void> {
  await db.deleteFrom('files').where('path', '=', path).execute();
  await rm(join(uploadsDir, path), { force: true });
}

/** Removes what a killed server left half written; another one may be writing beside this one. */
export async function removeLeftovers({ uploadsDir }: Backend): Promise<void> {
  const folder = join(uploadsDir, INCOMING);
  for (const name of await readdir(folder).catch(() => [])) {
    const path = join(folder, name);
    const { mtimeMs } = await stat(path).catch(() => ({ mtimeMs: Infinity }));
    if (mtimeMs < Date.now() - HOUR) await rm(path, { force: true });
  }
}
