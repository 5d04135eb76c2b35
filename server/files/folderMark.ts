import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { randomHex } from '../accounts/secrets';
import type { Backend } from '../backend';
import type { Db } from '../database';
import { count, foldersIn, lookUp, PART } from './folders';
import { INCOMING } from './storeFile';

type Storage = Pick<Backend, 'db' | 'uploadsDir'>;

export const UPLOADS_MARK = 'uploads';
/** The database has a mark of this name if it once found another one's uploads in its folder. */
const REFUSED = 'uploads of another';

/** The random mark by which the database knows its folder of uploads; the first server makes it. */
async function markOf(db: Db): Promise<string> {
  await db
    .insertInto('marks')
    .values({ name: UPLOADS_MARK, mark: randomHex(16) })
    .onConflict((conflict) => conflict.doNothing())
    .execute();
  const mark = db.selectFrom('marks').select('mark').where('name', '=', UPLOADS_MARK);
  return (await mark.executeTakeFirstOrThrow()).mark;
}

const placeIn = (uploadsDir: string): string => join(uploadsDir, '.mark');

/** The mark of the database to which a folder of uploads belongs; "" for none. */
export const ownerOf = async (uploadsDir: string): Promise<string> =>
  (await readFile(placeIn(uploadsDir), 'utf8').catch(() => '')).trim();

async function markFolder({ db, uploadsDir }: Storage): Promise<void> {
  await mkdir(uploadsDir, { recursive: true });
  await writeFile(placeIn(uploadsDir), await markOf(db), { flush: true });
}

/** Gives the database and its folder a new mark: no other database owns the folder any longer. */
export async function takeOver(storage: Storage): Promise<void> {
  await storage.db.deleteFrom('marks').where('name', '=', UPLOADS_MARK).execute();
  await markFolder(storage);
}

/** How the uploads in the folder fit the database, judged by some files of each subfolder. */
async function compare(storage: Storage): Promise<'known' | 'unknown' | 'new' | 'missing'> {
  let [all, unknown] = [0, 0];
  for (const folder of await foldersIn(storage.uploadsDir)) {
    if (folder === INCOMING) continue;
    const part = await count(lookUp(storage, folder), PART);
    all += part.all;
    unknown += part.unknown;
  }
  if (all) return unknown <= all / 2 ? 'known' : 'unknown';
  const named = storage.db.selectFrom('files').select('path').limit(1);
  return (await named.executeTakeFirst()) ? 'missing' : 'new';
}

/**
 * Whether a folder without a mark may get this database's. A database that once found another's
 * uploads there doesn't get the folder, however many it adds.
 */
async function mayTake(storage: Storage): Promise<boolean> {
  const marks = storage.db.selectFrom('marks').select('mark').where('name', '=', REFUSED);
  const state = await compare(storage);
  if (state === 'unknown') {
    await storage.db
      .insertInto('marks')
      .values({ name: REFUSED, mark: '' })
      .onConflict((conflict) => conflict.doNothing())
      .execute();
  }
  return state === 'new' || (state === 'known' && !(await marks.executeTakeFirst()));
}

/**
 * Makes sure that the folder belongs to this database, before any upload is removed; else gives a
 * complaint for the log. A folder without a mark gets one if its files fit.
 */
export async function claimFolder(storage: Storage): Promise<string | undefined> {
  const { db, uploadsDir } = storage;
  const place = placeIn(uploadsDir);
  const found = await ownerOf(uploadsDir);
  const mark = await markOf(db);
  if (found === mark) return undefined;
  if (!found && (await mayTake(storage))) {
    await markFolder(storage);
    return undefined;
  }
  return (
    `The uploads in ${uploadsDir} aren't those of this database, so none of them is removed. ` +
    'Check TARMELO_DATABASE_URL, TARMELO_DATA and its disk; accounts come from the file to ' +
    `PostgreSQL with "npm run move-accounts". If all is right, write ${mark} into ${place}.`
  );
}
