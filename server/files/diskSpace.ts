import { statfs } from 'node:fs/promises';
import type { Backend } from '../backend';
import { isFirstThisHour } from '../firstThisHour';
import { DAY } from '../time';
import { ofGuests } from './folders';

const GIGABYTE = 1024 ** 3;
/** Kept for the database: without any room nobody could sign in or save. */
const KEPT_FREE = 2 * GIGABYTE;

/** The free bytes of a folder's disk; `Infinity` where they can't be read. */
export async function freeSpaceOf(folder: string): Promise<number> {
  const disk = await statfs(folder).catch(() => undefined);
  // Some network volumes have no size.
  return disk?.blocks ? disk.bavail * disk.bsize : Infinity;
}

/** Who has stored most in the last day, for the log; all guests are one. */
async function largestOwners({ db, now }: Backend): Promise<string> {
  const owners = await db
    .selectFrom('files')
    .leftJoin('users', 'users._id', 'files.owner')
    .select(({ fn }) => ['publicId', fn.sum<number>('size').as('bytes')])
    .where('time', '>', now() - DAY)
    .where((files) => files.or([files('owner', 'is not', null), ofGuests(files)]))
    .groupBy('publicId')
    .orderBy('bytes', 'desc')
    .limit(5)
    .execute();
  const told = owners.map(
    ({ publicId, bytes }) => `${publicId ?? 'all guests'} (${Math.ceil(bytes / 1e6)} MB)`,
  );
  return told.join(', ') || 'nobody';
}

/** Whether uploads have to wait for a larger disk. Once an hour the log says so. */
export async function isDiskFull(backend: Backend): Promise<boolean> {
  const free = await backend.freeSpace();
  if (free >= KEPT_FREE) return false;
  if (isFirstThisHour('full disk')) {
    const left = `${(free / GIGABYTE).toFixed(1)} GB`;
    console.error(
      `Uploads are refused: the disk of ${backend.dataDir} has ${left} left, and the last ` +
        `${KEPT_FREE / GIGABYTE} are the database's. Most was stored since yesterday by ` +
        `${await largestOwners(backend)}.`,
    );
  }
  return true;
}
