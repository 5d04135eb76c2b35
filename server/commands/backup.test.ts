import Database from 'libsql';
import { execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { closeSync, constants, existsSync, openSync, utimesSync } from 'node:fs';
import {
  cp,
  mkdir,
  mkdtemp,
  readdir,
  readFile,
  rm,
  stat,
  symlink,
  writeFile,
} from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { Backend } from '../backend';
import { openDatabase, type Db } from '../database';
import { claimFolder } from '../files/folderMark';
import { storeFile, uploadsIn } from '../files/storeFile';

const run = promisify(execFile);
const COMMAND = ['--import', 'tsx', fileURLToPath(new URL('back-up.ts', import.meta.url))];

let root: string;
let dataDir: string;
let folder: string;
let db: Db;

beforeEach(async () => {
  root = await mkdtemp(join(tmpdir(), 'tarmelo-backup-'));
  dataDir = join(root, 'data');
  folder = join(root, 'backup');
  await mkdir(folder);
  db = openDatabase(dataDir);
  await claimFolder({ db, uploadsDir: uploadsIn(dataDir) });
});
afterEach(async () => {
  await db.destroy();
  await rm(root, { recursive: true });
});

const environment = (databaseUrl = '') => ({
  env: { ...process.env, TARMELO_DATA: dataDir, TARMELO_DATABASE_URL: databaseUrl },
});
const backUp = (target = folder, databaseUrl?: string) =>
  run('node', [...COMMAND, target], environment(databaseUrl));

const store = (path: string, content: string) =>
  storeFile(
    { db, uploadsDir: uploadsIn(dataDir), now: Date.now } as Backend,
    [Buffer.from(content)],
    null,
    () => ({ path, type: 'image/svg+xml' }),
  );
const copied = (path: string) => readFile(join(uploadsIn(folder), path), 'utf8');
const add = (key: string) => db.insertInto('attempts').values({ key, time: 1 }).execute();
/** The keys in the backup's database; looking at them leaves no trace there. */
async function keysThere(): Promise<string[]> {
  const copy = join(await mkdtemp(join(root, 'look-')), 'tarmelo.db');
  await cp(join(folder, 'tarmelo.db'), copy);
  const database = new Database(copy);
  expect(database.prepare('pragma integrity_check').all()).toEqual([{ integrity_check: 'ok' }]);
  const rows = database.prepare('select key from attempts order by id').all();
  database.close();
  return (rows as { key: string }[]).map(({ key }) => key);
}

it('a restored backup holds all that was there when it began, whoever writes meanwhile', async () => {
  let isWriting = true;
  let count = 0;
  const filler = 'x'.repeat(5000);
  const write = async () => {
    while (isWriting) {
      const upload = await store(`hanzi/${count}.svg`, `${count}`);
      await db.transaction().execute(async (trx) => {
        const values = [upload, filler].map((key) => ({ key, time: 1 }));
        await trx.insertInto('attempts').values(values).execute();
      });
      count++;
    }
  };
  const writing = write();
  while (count < 100) await setTimeout(5);
  const before = count;
  await backUp();
  isWriting = false;
  await writing;

  const keys = await keysThere();
  const uploads = keys.filter((key) => key !== filler);
  expect(uploads.length).toBeGreaterThanOrEqual(before);
  expect(keys).toHaveLength(2 * uploads.length);
  for (const path of uploads) expect(await copied(path)).toBe(/\d+/.exec(path)?.[0]);

  const restored = join(root, 'restored');
  await cp(folder, restored, { recursive: true });
  const own = openDatabase(restored);
  expect(await claimFolder({ db: own, uploadsDir: uploadsIn(restored) })).toBeUndefined();
  await own.destroy();
});

it('a second backup copies only new and replaced files', async () => {
  await add('first');
  await Promise.all(['kept', 'redrawn', 'deleted'].map((name) => store(`hanzi/${name}.svg`, 'a')));
  const old = new Date(2020, 1);
  utimesSync(join(uploadsIn(dataDir), 'hanzi/redrawn.svg'), old, old);
  await backUp();
  const place = join(uploadsIn(folder), 'hanzi/kept.svg');
  const { ino } = await stat(place);

  await add('second');
  await store('hanzi/redrawn.svg', 'b');
  await rm(join(uploadsIn(dataDir), 'hanzi/deleted.svg'));
  await backUp();
  expect(await keysThere()).toEqual(['first', 'second']);
  expect([await copied('hanzi/redrawn.svg'), await copied('hanzi/deleted.svg')]).toEqual([
    'b',
    'a',
  ]);
  expect((await stat(place)).ino).toBe(ino);
});

it('until a backup is whole, the one before it stays; a killed one doesn’t hinder the next', async () => {
  await add('first');
  await backUp();
  await add('second');

  // Copying a pipe waits until somebody writes into it.
  const pipe = join(uploadsIn(dataDir), 'pipe');
  await run('mkfifo', [pipe]);
  const file = { path: 'pipe', type: 'audio/mpeg', size: 0, time: Date.now() };
  await db.insertInto('files').values(file).execute();
  const killed = spawn('node', [...COMMAND, folder], environment());
  const ended = once(killed, 'exit');
  for (;;) {
    try {
      closeSync(openSync(pipe, constants.O_WRONLY | constants.O_NONBLOCK));
      // With a new time the pipe is copied again, and holds up the backup after its database.
      utimesSync(pipe, 1, 1);
      break;
    } catch {
      await setTimeout(5);
    }
  }
  while (!existsSync(join(folder, '.incoming/tarmelo.db'))) await setTimeout(5);
  await expect(backUp()).rejects.toMatchObject({
    code: 1,
    stderr: expect.stringMatching(/^Another backup into .* is under way.\n$/),
  });
  killed.kill('SIGKILL');
  await ended;
  expect(await keysThere()).toEqual(['first']);

  await rm(pipe);
  await backUp();
  expect(await keysThere()).toEqual(['first', 'second']);
  expect((await readdir(folder)).sort()).toEqual(['.lock', 'files', 'tarmelo.db']);
});

it('says in plain words why there is no backup', async () => {
  const inside = join(dataDir, 'files');
  await symlink(inside, join(root, 'link'));
  await mkdir(join(root, 'used'));
  await cp(join(dataDir, 'tarmelo.db-wal'), join(root, 'used/tarmelo.db-wal'));
  const refused = [
    ['', 'npm run backup -- <folder>'],
    [join(root, 'missing'), 'There is no folder'],
    [dataDir, 'lies in the data folder'],
    [join(root, 'link'), 'lies in the data folder'],
    [fileURLToPath(import.meta.url), "isn't a folder"],
    [join(root, 'used'), 'A server has used'],
  ] as const;
  const told = await Promise.all(
    refused.map(([target]) => backUp(target).catch(({ code, stderr }) => `${code}: ${stderr}`)),
  );
  refused.forEach(([, reason], index) => {
    expect(told[index]).toMatch(new RegExp(`^1: .*${reason}.*\n$`));
  });
});

it('lets no other database take the place of the one that is saved', async () => {
  await add('first');
  await backUp();
  const refused = expect.objectContaining({
    code: 1,
    stderr: expect.stringContaining("don't belong together"),
  });
  // The one that a wrong setting names.
  const own = dataDir;
  dataDir = join(root, 'other');
  const other = openDatabase(dataDir);
  await claimFolder({ db: other, uploadsDir: uploadsIn(dataDir) });
  await other.destroy();
  await expect(backUp()).rejects.toEqual(refused);
  // One that began anew after a loss, or whose accounts have moved to PostgreSQL.
  dataDir = own;
  await writeFile(join(uploadsIn(dataDir), '.mark'), 'of another');
  await expect(backUp()).rejects.toEqual(refused);
  expect(await keysThere()).toEqual(['first']);
});
