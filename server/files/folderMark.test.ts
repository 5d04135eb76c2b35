/*
 * Checks which of several databases may sweep one uploads folder they share. Each test opens
 * databases through `another`, fills the folder with `store` and `leave`, then compares what
 * `claimFolder` and `sweepFiles` return with the glyphs still on disk. A claim that succeeds gives
 * undefined, a refused one a complaint; a sweep gives a list of messages, empty when there is
 * nothing to tell. The folder and the list of open databases are made anew for each test.
 */
import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { Backend } from '../backend';
import { openDatabase, type Db } from '../database';
import { newPostgres } from '../testPostgres';
import { DAY } from '../time';
import { claimFolder } from './folderMark';
import { storeFile } from './storeFile';
import { sweepFiles } from './sweepFiles';

let dataDir: string;
let uploadsDir: string;
let opened: Db[];

/** A database of its own beside the same uploads. */
async function another(): Promise<Db> {
  // The count of open databases makes the path unique: `database0`, then `database1`, all beside
  // `files`.
  const db = openDatabase(join(dataDir, `database${opened.length}`), await newPostgres());
  opened.push(db);
  return db;
}

beforeEach(async () => {
  dataDir = await mkdtemp(join(tmpdir(), 'tarmelo-mark-'));
  uploadsDir = join(dataDir, 'files');
  opened = [];
});
afterEach(async () => {
  // Closed before the folder goes, since the database paths lie inside it.
  for (const db of opened) await db.destroy();
  await rm(dataDir, { recursive: true });
});

/** Glyphs stay as long as they have a row. */
const store = (db: Db, name: string) =>
  storeFile({ db, uploadsDir, now: Date.now } as Backend, [Buffer.from('a')], null, () => ({
    path: `hanzi/${name}.svg`,
    type: 'image/svg+xml',
  }));
/**
 * With the clock 31 days ahead, files written a moment ago are old to the sweep.
 */
const sweepLater = (db: Db) => sweepFiles({ db, uploadsDir, now: () => Date.now() + 31 * DAY });
const glyphs = async () => (await readdir(join(uploadsDir, 'hanzi'))).sort();
/** Leaves a file without a row, as a killed server does. */
const leave = (name: string) => writeFile(join(uploadsDir, 'hanzi', name), '');

it('only the database that the uploads belong to removes any, whichever others come and go', async () => {
  const own = await another();
  // Servers that start together agree.
  const claims = Array.from({ length: 5 }, () => claimFolder({ db: own, uploadsDir }));
  expect(await Promise.all(claims)).toEqual(Array(5).fill(undefined));
  await Promise.all(['a', 'b', 'c'].map((name) => store(own, name)));
  await leave('d.svg');

  const tried = await another();
  expect(await claimFolder({ db: tried, uploadsDir })).toContain('npm run move-accounts');
  for (const name of ['e', 'f', 'g', 'h', 'i']) await store(tried, name);
  expect(await sweepLater(tried)).toEqual([expect.stringContaining(`into ${uploadsDir}`)]);
  // Nine are a to d and e to i: the refused sweep removed nothing, not even d, which has no row
  // anywhere.
  expect(await glyphs()).toHaveLength(9);

  // To `own` these five have no row either. With d that would be 6 of 9 files, and a sweep keeps
  // everything when most lack a row; without them it is 1 of 4.
  for (const name of ['e', 'f', 'g', 'h', 'i']) await rm(join(uploadsDir, `hanzi/${name}.svg`));
  expect(await sweepLater(own)).toEqual([expect.stringContaining('Removed 1 ')]);
  expect(await glyphs()).toEqual(['a.svg', 'b.svg', 'c.svg']);
  expect(await sweepLater(own)).toEqual([]);
});

it('a folder without a mark goes to the database that knows its uploads, not to an empty one', async () => {
  const own = await another();
  await store(own, 'a');
  const tried = await another();
  expect(await sweepLater(tried)).toHaveLength(1);
  for (const name of ['b', 'c', 'd']) await store(tried, name);
  const [complaint = ''] = await sweepLater(tried);
  expect(await glyphs()).toHaveLength(4);
  // Otherwise 3 of the 4 files would lack a row in `own`.
  for (const name of ['b', 'c', 'd']) await rm(join(uploadsDir, `hanzi/${name}.svg`));
  expect(await sweepLater(own)).toEqual([]);
  expect(await claimFolder({ db: tried, uploadsDir })).toBe(complaint);

  // An operator who knows better does as the log says.
  const [, mark = '', place = ''] = /write (\S+) into (\S+)\.$/.exec(complaint) ?? [];
  // Kept so that it can be put back: the last claim needs `own` to be the owner again.
  const ownMark = await readFile(place, 'utf8');
  await writeFile(place, `${mark}\n`);
  expect(await claimFolder({ db: tried, uploadsDir })).toBeUndefined();
  await writeFile(place, ownMark);

  // A disk that is missing leaves an empty folder.
  await rm(uploadsDir, { recursive: true });
  expect(await claimFolder({ db: own, uploadsDir })).toContain('its disk');
});

it('if most files of a folder have no row, all of them stay', async () => {
  const db = await another();
  await claimFolder({ db, uploadsDir });
  await store(db, 'a');
  await leave('b.svg');
  await leave('c.svg');
  // Only a has a row, so 2 of 3 files lack one.
  expect(await sweepLater(db)).toEqual([expect.stringMatching(/hanzi holds 2 files/)]);
  expect(await glyphs()).toHaveLength(3);
});
