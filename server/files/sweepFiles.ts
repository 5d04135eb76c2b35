import { opendir, readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import type { Backend } from '../backend';
import { inWordsOf } from '../database';
import { DAY } from '../time';
import { isStored, removeFile } from './storeFile';

type Storage = Pick<Backend, 'db' | 'uploadsDir' | 'now'>;

/** A file is uploaded before the call that names it, and that one may wait for a network. */
const KEPT = 3 * DAY;
/** Other callers get their turn between two parts. */
const PART = 500;

/**
 * What refers to the uploads of a folder; files of other folders, and those of `null`, need nobody
 * who does. Each has an index, which is used for `+path` only where it holds an expression.
 */
const USES: Record<string, string | null> = {
  'language-records': 'select 1 from recordings where audio = path',
  'user-writings': 'select 1 from writings where image = path',
  homework: 'select 1 from homework where image = path',
  chat: 'select 1 from messages where image = path',
  feedback: `select 1 from feedback
    where images ->> 0 = +path or images ->> 1 = +path or images ->> 2 = +path`,
  avatars: `select 1 from users
    where substr(avatar, instr(avatar, '/api/files/') + 11) = +path`,
  speech: null,
};

/** Uploads that nobody has named, or names any longer; a killed server may have left only the row. */
async function sweepRows(storage: Storage, folder: string, uses: string | null) {
  const { db, now } = storage;
  const isUsed = uses ? `exists (${uses})` : 'false';
  const keptSince = uses ? now() - KEPT : 0;
  let last: string | undefined = `${folder}/`;
  while (last) {
    const part = await db
      .selectFrom('files')
      .select(['path', 'time', inWordsOf<number>(db, isUsed).as('isUsed')])
      .where('path', '>', last)
      .where('path', '<', `${folder}0`)
      .orderBy('path')
      .limit(PART)
      .execute();
    for (const { path, time, isUsed } of part) {
      if (isUsed) continue;
      if (time < keptSince || !(await isStored(storage, path))) await removeFile(storage, path);
    }
    last = part.at(-1)?.path;
    await setImmediate();
  }
}

/** Removes those of the paths that have no row, and haven't got one for long. */
async function removeUnknown({ db, uploadsDir, now }: Storage, paths: string[]): Promise<void> {
  if (paths.length === 0) return;
  const rows = await db.selectFrom('files').select('path').where('path', 'in', paths).execute();
  const known = new Set(rows.map(({ path }) => path));
  for (const path of paths.filter((path) => !known.has(path))) {
    const place = join(uploadsDir, path);
    const { mtimeMs } = await stat(place).catch(() => ({ mtimeMs: Infinity }));
    if (mtimeMs < now() - KEPT) await rm(place, { force: true });
  }
}

/** Removes the files that nothing refers to any longer, and rows whose file was never stored. */
export async function sweepFiles(storage: Storage): Promise<void> {
  const { uploadsDir } = storage;
  for (const [folder, uses] of Object.entries(USES)) await sweepRows(storage, folder, uses);

  const folders = await readdir(uploadsDir, { withFileTypes: true }).catch(() => []);
  for (const { name: folder } of folders.filter((entry) => entry.isDirectory())) {
    let part: string[] = [];
    for await (const { name } of await opendir(join(uploadsDir, folder))) {
      part.push(`${folder}/${name}`);
      if (part.length < PART) continue;
      await removeUnknown(storage, part);
      part = [];
    }
    await removeUnknown(storage, part);
  }
}
