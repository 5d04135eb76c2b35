import Database from 'libsql';
import { execFile } from 'node:child_process';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { openDatabase, type Db } from '../database';
import { claimFolder } from '../files/folderMark';
import { uploadsIn } from '../files/storeFile';
import { newPostgres } from '../testPostgres';

let folder: string;
let url: string;
let target: Db;

/** Data whose rows aren't in the order of their keys, and are more than one statement takes. */
const FILLED = `
  insert into users (_id, "publicId", "registerTime", "updateTime") values
    ('b', 'bo', 1, 1), ('a', 'anna', 1, 1);
  with recursive n (n) as (select 1 union all select n + 1 from n where n < 1200)
    insert into "passedLevels" select 'a', 'nushu', 'level ' || (5000 - n), n from n;
  insert into attempts (id, key, time) values (41, 'a', 1);
  insert into conversations (_id, user, "createTime", "lastTime") values ('c', 'a', 1, 1);
  insert into messages (_id, conversation, "senderType", sender, type, content, "clientTime", "createTime")
    values ('m', 'c', 'user', 'a', 'text', 'ꆈꌠ 𛅰 \\ "''', 1, 1747000000000);
  insert into "languageProjects" values ('p', 'a', '', '', '', '', '', '', '', '', '', 1);
  insert into recordings values
    ('r', 'a', 'p', '水', '', 1.5, 'language-records/a.mp3', '{}', 1),
    ('s', 'a', 'p', '水' || char(0), '', 1.5, 'language-records/b.mp3', '{}', 1);`;

/** Runs as a program of its own: the file is only let go of when that ends. */
function move() {
  const script = fileURLToPath(new URL('move-accounts.ts', import.meta.url));
  const env = { ...process.env, TARMELO_DATA: folder, TARMELO_DATABASE_URL: url };
  return promisify(execFile)('node', ['--import', 'tsx', script], { env });
}

beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'tarmelo-move-'));
  url = (await newPostgres()) ?? '';
  target = openDatabase(folder, url);
  const older = new URL('../database/fixtures/version10.sqlite.sql', import.meta.url);
  const file = new Database(join(folder, 'tarmelo.db'));
  file.exec(`pragma journal_mode = WAL; ${await readFile(older, 'utf8')} ${FILLED}`);
  file.close();
});
afterEach(async () => {
  await target.destroy();
  await rm(folder, { recursive: true });
});

const idsThere = async () =>
  (await target.selectFrom('users').select('publicId').execute()).map(({ publicId }) => publicId);

it('moves all rows in their order, and takes over the folder of uploads', async () => {
  // Somebody has already looked at a server with the new database.
  await target.insertInto('attempts').values({ key: 'guest', time: Date.now() }).execute();
  const { stdout } = await move();
  expect(stdout.split('\n')).toEqual(
    expect.arrayContaining(['users: 2', 'passedLevels: 1200', 'recordings: 1', 'notices: 0']),
  );

  expect(await idsThere()).toEqual(['bo', 'anna']);
  const levels = await target.selectFrom('passedLevels').select('time').orderBy('rowid').execute();
  expect(levels.map(({ time }) => time)).toEqual(Array.from({ length: 1200 }, (_, n) => n + 1));
  const message = await target.selectFrom('messages').selectAll().executeTakeFirst();
  expect(message).toMatchObject({ content: 'ꆈꌠ 𛅰 \\ "\'', createTime: 1747000000000 });
  const added = target.insertInto('attempts').values({ key: 'b', time: 2 }).returning('id');
  expect(await added.execute()).toEqual([{ id: 42 }]);

  const uploadsDir = uploadsIn(folder);
  expect(await claimFolder({ db: target, uploadsDir })).toBeUndefined();
  await expect(move()).rejects.toThrow(/isn't empty: there are users/);
  const file = openDatabase(folder);
  expect(await claimFolder({ db: file, uploadsDir })).toContain(uploadsDir);
  await file.destroy();
});

it('moves nothing while a server uses the file', async () => {
  const server = openDatabase(folder);
  await expect(move()).rejects.toThrow('Stop the server first');
  await server.destroy();
  expect(await idsThere()).toEqual([]);
});

it('moves all or nothing, and succeeds when it is tried again', async () => {
  // The folder of uploads can't be marked, which is noticed only after all rows have arrived.
  await writeFile(uploadsIn(folder), '');
  await expect(move()).rejects.toThrow('EEXIST');
  expect(await idsThere()).toEqual([]);
  await rm(uploadsIn(folder));
  expect((await move()).stdout).toContain('users: 2');
});
