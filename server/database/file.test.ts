import Database from 'libsql';
import { copyFile, mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { openDatabase, type Db } from '.';

let folder: string;
let db: Db;
let another: Database.Database;

beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'tarmelo-database-'));
  db = openDatabase(folder);
  another = new Database(join(folder, 'tarmelo.db'));
});
afterEach(async () => {
  another.close();
  await db.destroy();
  await rm(folder, { recursive: true });
});

const insert = (trx: Db, key: string) =>
  trx.insertInto('attempts').values({ key, time: 1 }).returning('id').execute();
const keys = async () =>
  (await db.selectFrom('attempts').select('key').orderBy('key').execute()).map(({ key }) => key);

it('writes wait for another program while reads go on, and then succeed', async () => {
  another.exec("begin immediate; insert into attempts (key, time) values ('another', 1)");
  const writes = [
    insert(db, 'single'),
    db.transaction().execute(async (trx) => {
      const seen = await trx.selectFrom('attempts').select('key').where('id', '=', 1).execute();
      await insert(trx, `transaction after ${seen[0]?.key}`);
    }),
  ];
  const start = performance.now();
  expect(await keys()).toEqual([]);
  expect(performance.now() - start).toBeLessThan(100);
  await setTimeout(300);
  another.exec('commit');
  await Promise.all(writes);
  another.exec("insert into attempts (key, time) values ('later', 1)");
  await insert(db, 'z');
  expect(await keys()).toEqual(['another', 'later', 'single', 'transaction after another', 'z']);
});

it('a write that fails leaves nothing open', async () => {
  const write = () => db.insertInto('attempts').values({ id: 1, key: 'a', time: 1 }).execute();
  await write();
  await expect(write()).rejects.toThrow('UNIQUE');
  another.exec("insert into attempts (key, time) values ('b', 1)");
  expect(await keys()).toEqual(['a', 'b']);
});

it('after its end the file alone holds all data, even if another program still has it open', async () => {
  await insert(db, 'latest');
  await db.destroy();
  const copy = join(folder, 'copy.db');
  await copyFile(join(folder, 'tarmelo.db'), copy);
  const copied = new Database(copy);
  expect(copied.prepare('select key from attempts').all()).toMatchObject([{ key: 'latest' }]);
  copied.close();
});
