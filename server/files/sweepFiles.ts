import { sql, type Expression, type ExpressionBuilder } from 'kysely';
import { rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { finishDeletions, usersOfPicture } from '../accounts/users';
import type { Backend } from '../backend';
import type { Db, Tables } from '../database';
import { idiomOf } from '../database/idioms';
import { DAY } from '../time';
import { claimFolder } from './folderMark';
import { count, endOf, foldersIn, lookUp, PART } from './folders';
import { INCOMING, isStored, removeFile } from './storeFile';

type Storage = Pick<Backend, 'db' | 'uploadsDir' | 'now'>;

/** A file is uploaded before the call that refers to it, and that call may wait for a network. */
const KEPT = 3 * DAY;

/** A restored copy of the database lacks the newest files; the newer database may come back. */
const KEPT_UNKNOWN = 30 * DAY;

type Files = ExpressionBuilder<Tables, 'files'>;
type Uses = Expression<unknown>;

const PATH = sql<string>`path || ''`;

/**
 * For each folder, a query for what refers to a file; with `null`, files stay without that. An
 * index on an expression is only used in a comparison with another expression, as `PATH` is.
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
  avatars: usersOfPicture,
  speech: null,
};

/** Removes uploads that nothing refers to, and old rows without a file; gives how many. */
async function sweepRows(storage: Storage, folder: string): Promise<number> {
  const { db, now } = storage;
  const uses = USES[folder];
  const keptSince = uses ? now() - KEPT : 0;
  let removed = 0;
  let last: string | undefined = `${folder}/`;
  while (last) {
    const part = await db
      .selectFrom('files')
      .select(['path', 'time'])
      .select((files) => (uses ? files.exists(uses(db, files)) : files.lit(false)).as('isUsed'))
      .where('path', '>', last)
      .where('path', '<', endOf(folder))
      .orderBy('path')
      .limit(PART)
      .execute();
    for (const { path, time, isUsed } of part) {
      if (isUsed || (time >= keptSince && (await isStored(storage, path)))) continue;
      await removeFile(storage, path);
      removed++;
    }
    last = part.at(-1)?.path;
    await setImmediate();
  }
  return removed;
}

/** Removes files that have had no row for long, and gives how many. */
async function sweepUnknown(storage: Storage, folder: string): Promise<number> {
  const { uploadsDir, now } = storage;
  const keptSince = now() - (folder === INCOMING ? KEPT : KEPT_UNKNOWN);
  let removed = 0;
  for await (const { unknown } of lookUp(storage, folder)) {
    for (const place of unknown.map((path) => join(uploadsDir, path))) {
      const { mtimeMs } = await stat(place).catch(() => ({ mtimeMs: Infinity }));
      if (mtimeMs >= keptSince) continue;
      await rm(place, { force: true });
      removed++;
    }
  }
  return removed;
}

/** Removes files that nothing refers to, and rows without a file. Gives lines for the log. */
export async function sweepFiles(storage: Storage): Promise<string[]> {
  const { uploadsDir } = storage;
  const complaint = await claimFolder(storage);
  if (complaint) return [complaint];
  await finishDeletions(storage);

  const logLines: string[] = [];
  let removed = 0;
  for (const folder of Object.keys(USES)) removed += await sweepRows(storage, folder);
  for (const folder of await foldersIn(uploadsDir)) {
    const { all, unknown } = await count(lookUp(storage, folder));
    // A killed server leaves a few files without a row. If most have none, the rows were lost.
    if (unknown > all / 2 && folder !== INCOMING) {
      logLines.push(
        `${join(uploadsDir, folder)} holds ${unknown} files that the database doesn't know, more ` +
          "than it knows. They stay; move them away if they aren't needed.",
      );
    } else if (unknown) removed += await sweepUnknown(storage, folder);
  }
  if (removed) logLines.unshift(`Removed ${removed} uploads that nothing refers to any longer.`);
  return logLines;
}
