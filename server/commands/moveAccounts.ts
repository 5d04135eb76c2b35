import { sql, type Kysely, type Transaction } from 'kysely';
import type Database from 'libsql';
import { openDatabase, type Tables } from '../database';
import { openFileAlone } from '../database/file';
import { FLEETING } from '../database/sweep';
import { takeOver } from '../files/folderMark';
import { uploadsIn } from '../files/storeFile';
import { groupsOf } from '../groupsOf';

type Row = Record<string, unknown>;
type AnyTable = Record<string, Row>;

/** Rows that one statement inserts. */
const PART = 500;

/** The table that isn't moved: its marks belong to one database. */
const OWN = 'marks';

/** The tables of the file, each after those that it refers to. */
function tablesOf(file: Database.Database): string[] {
  const references = file
    .prepare(
      `select t.name, k."table" as other
        from sqlite_schema t left join pragma_foreign_key_list(t.name) k
        where t.type = 'table' and t.name not like 'sqlite_%'`,
    )
    .all() as { name: string; other: string | null }[];
  const ordered = new Set<string>();
  const add = (table: string) => {
    for (const { name, other } of references) {
      if (name === table && other && other !== table) add(other);
    }
    ordered.add(table);
  };
  references.forEach(({ name }) => add(name));
  ordered.delete(OWN);
  return [...ordered];
}

/** The column of each table that PostgreSQL numbers by itself, if it has one. */
async function countersOf(db: Kysely<Tables>): Promise<Map<string, string>> {
  const counters = new Map<string, string>();
  for (const { name, columns } of await db.introspection.getTables()) {
    const counter = columns.find((column) => column.isAutoIncrementing);
    if (counter) counters.set(name, counter.name);
  }
  return counters;
}

/** Locks the new database's tables, empties the `FLEETING` ones, and refuses any other rows. */
async function takeEmpty(target: Transaction<Tables>, tables: string[]): Promise<void> {
  const all = sql.join(tables.map((table) => sql.table(table)));
  await sql`lock table ${all} in exclusive mode`.execute(target);
  for (const table of FLEETING) await target.deleteFrom(table).execute();
  for (const table of tables) {
    const { rows } = await sql`select 1 from ${sql.table(table)} limit 1`.execute(target);
    if (rows.length) {
      throw new Error(
        `The new database isn't empty: there are ${table} in it. Nothing was moved; take another one.`,
      );
    }
  }
}

/** Copies a table in the order in which its rows came, and tells how many they are. */
async function copyTable(
  file: Database.Database,
  target: Transaction<AnyTable>,
  table: string,
  counter?: string,
): Promise<number> {
  const columns = counter === 'rowid' ? 'rowid, *' : '*';
  const rows = file.prepare(`select ${columns} from "${table}" order by rowid`).iterate();
  let count = 0;
  for await (const part of groupsOf(rows as Iterable<Row>, PART)) {
    // SQLite may hold keys that differ only after a zero character, where reading stops: of rows
    // that are equal without it, the first one stays.
    const { numInsertedOrUpdatedRows } = await target
      .insertInto(table)
      .values(part)
      .onConflict((conflict) => conflict.doNothing())
      .executeTakeFirstOrThrow();
    count += Number(numInsertedOrUpdatedRows);
  }
  if (counter && count) {
    await sql`select setval(pg_get_serial_sequence(${`"${table}"`}, ${counter}), max(${sql.ref(counter)}))
      from ${sql.table(table)}`.execute(target);
  }
  return count;
}

/**
 * Takes everything from the file of a folder into an empty PostgreSQL, whole or not at all, and
 * tells how many rows of each table arrived. The file stays as it was.
 */
export async function moveAccounts(dataDir: string, url: string): Promise<Map<string, number>> {
  const file = openFileAlone(dataDir);
  const db = openDatabase(dataDir, url);
  try {
    const tables = tablesOf(file);
    const counters = await countersOf(db);
    return await db.transaction().execute(async (target) => {
      await takeEmpty(target, tables);
      const counts = new Map<string, number>();
      for (const table of tables) {
        const anyTable = target as unknown as Transaction<AnyTable>;
        counts.set(table, await copyTable(file, anyTable, table, counters.get(table)));
      }
      // Just before the commit: if the move is killed in between, neither database removes uploads,
      // and the move can begin again. After the commit, the old database could still remove them.
      await takeOver({ db: target, uploadsDir: uploadsIn(dataDir) });
      return counts;
    });
  } finally {
    await db.destroy();
    file.close();
  }
}
