import { sql } from 'kysely';
import Database from 'libsql';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import pg from 'pg';
import { afterEach, expect, it } from 'vitest';
import { openDatabase, type Db } from '.';
import { newPostgres } from '../testPostgres';
import { isPostgres } from './idioms';

const folders: string[] = [];
const databases: Db[] = [];
afterEach(async () => {
  for (const db of databases.splice(0)) await db.destroy();
  for (const folder of folders.splice(0)) await rm(folder, { recursive: true });
});

/** Opens a database, after running the statements of an older version if there are any. */
async function open(madeBy?: (isPostgres: boolean) => Promise<string>): Promise<Db> {
  const folder = await mkdtemp(join(tmpdir(), 'tarmelo-versions-'));
  const url = await newPostgres();
  folders.push(folder);
  if (madeBy && url) {
    const client = new pg.Client(url);
    await client.connect();
    await client.query(await madeBy(true));
    await client.end();
  } else if (madeBy) {
    const file = new Database(join(folder, 'tarmelo.db'));
    file.exec(await madeBy(false));
    file.close();
  }
  const db = openDatabase(folder, url);
  databases.push(db);
  return db;
}

/** Queries for the columns, references and indexes of all tables. */
const IN_SQLITE = [
  sql`select t.name, c.* from sqlite_schema t, pragma_table_xinfo(t.name) c
    where t.type = 'table' order by 1, 2`,
  sql`select t.name, k."table", k."from", k.on_delete
    from sqlite_schema t, pragma_foreign_key_list(t.name) k order by 1, 3`,
  sql`select t.name, i.name as "index", i."unique", i.origin, group_concat(x.name) as columns
    from sqlite_schema t, pragma_index_list(t.name) i, pragma_index_info(i.name) x
    group by 1, 2, 3, 4 order by 1, 2`,
  sql`select replace(replace(replace(lower(sql), '"', ''), ' (', '('), '  ', ' ') as sql
    from sqlite_schema where type = 'index' order by name`,
];
const IN_POSTGRES = [
  sql`select table_name, column_name, ordinal_position, data_type, is_nullable, column_default,
    is_identity from information_schema.columns where table_schema = 'public' order by 1, 3`,
  sql`select conrelid::regclass::text, conname, pg_get_constraintdef(oid)
    from pg_constraint where connamespace = 'public'::regnamespace order by 1, 2`,
  sql`select indexdef from pg_indexes where schemaname = 'public' order by indexname`,
];
const structureOf = (db: Db) =>
  Promise.all(
    (isPostgres(db) ? IN_POSTGRES : IN_SQLITE).map(async (part) => (await part.execute(db)).rows),
  );

const FILLED = `
  insert into users (_id, "publicId", "registerTime", "updateTime") values ('a', 'anna', 1, 1);
  insert into sinicizations (word, part) values ('tea', '替'), ('sea', '西');
  insert into attempts (key, time) values ('a', 1);`;

it('a filled older database gets the same tables as a new one', async () => {
  const older = await open(async (isPostgres) => {
    const kind = isPostgres ? 'postgres' : 'sqlite';
    const made = new URL(`fixtures/version10.${kind}.sql`, import.meta.url);
    return (await readFile(made, 'utf8')) + FILLED;
  });
  const user = older.selectFrom('users').select(['publicId', 'forceLogoutVersion']);
  expect(await user.execute()).toEqual([{ publicId: 'anna', forceLogoutVersion: 1 }]);
  const added = older.selectFrom('sinicizations').select(['word', 'takenBack']).orderBy('rowid');
  expect(await added.execute()).toEqual([
    { word: 'tea', takenBack: 0 },
    { word: 'sea', takenBack: 0 },
  ]);
  expect(await structureOf(older)).toEqual(await structureOf(await open()));
});
