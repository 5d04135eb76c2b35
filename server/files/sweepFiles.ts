import { sql, type Expression, type ExpressionBuilder } from 'kysely';
import { opendir, readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import type { Backend } from '../backend';
import type { Db, Tables } from '../database';
import { idiomOf } from '../database/idioms';
import { DAY } from '../time';
import { isStored, removeFile } from './storeFile';

type Storage = Pick<Backend, 'db' | 'uploadsDir' | 'now'>;

/** A file is uploaded before the call that names it, and that one may wait for a network. */
const KEPT = 3 * DAY;
/** Other callers get their turn between two parts. */
const PART = 500;

type Files = ExpressionBuilder<Tables, 'files'>;
type Uses = Expression<unknown>;

const PATH = sql<string>`path || ''`;

/**
 * Whether anything refers to a file of a folder; files of other folders, and those of `null`, need
 * nobody who does. Each looks into an index; where that holds an expression, it is compared with one.
 */
const USES: Record<string, ((db: Db, files: Files) => Uses) | null> = {
  'language-records': (_, files) =>
    files.selectFrom('recordings').whereRef('audio', '=', 'path').select('_id'),
  'user-writings': (_, files) =>
    files.selectFrom('writings').whereRef('image', '=', 'path').select('_id'),
  homework: (_, files) => files.selectFrom('homework').whereRef('image', '=', 'path').select('_id'),
  chat: (_, files) => files.selectFrom('messages').whereRef('image', '=', 'path').select('_id'),
  feedback: (db, files) =>
    files
      .selectFrom('feedback')
      .where(({ eb, or }) =>
        or([0, 1, 2].map((n) => eb(idiomOf(db).itemOf('images', n), '=', PATH))),
      )
      .select('_id'),
  avatars: (db, files) =>
    files
      .selectFrom('users')
      .where(idiomOf(db).behind('avatar', '/api/files/'), '=', PATH)
      .select('_id'),
  speech: null,
};

/** Uploads that nobody has named, or names any longer; a killed server may have left only the row. */
async function sweepRows(storage: Storage, folder: string) {
  const { db, now } = storage;
  const uses = USES[folder];
  const keptSince = uses ? now() - KEPT : 0;
  let last: string | undefined = `${folder}/`;
  while (last) {
    const part = await db
      .selectFrom('files')
      .select(['path', 'time'])
      .select((files) => (uses ? files.exists(uses(db, files)) : files.lit(false)).as('isUsed'))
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
  for (const folder of Object.keys(USES)) await sweepRows(storage, folder);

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
