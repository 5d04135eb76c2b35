import { sql, type RawBuilder, type SqlBool, type Transaction } from 'kysely';
import { existsSync, mkdirSync } from 'node:fs';
import type { DatabaseError } from 'pg';
import { openFile, placeIn } from './file';
import { idiomOf, isPostgres } from './idioms';
import { openPostgres } from './postgres';
import type { Db, Tables } from './tables';

export type { Db, Session, Tables, User } from './tables';
export { sweep } from './sweep';

/** Opens the PostgreSQL at an address, or else the SQLite file in the data folder. */
export function openDatabase(dataDir: string, url?: string): Db {
  // Other users of this machine mustn't read the data.
  mkdirSync(dataDir, { recursive: true, mode: 0o700 });
  return url ? openPostgres(url) : openFile(dataDir);
}

/** The file that opening the database would make anew; undefined if there is a database. */
export function missingFile(dataDir: string, url?: string): string | undefined {
  const place = placeIn(dataDir);
  return url || existsSync(place) ? undefined : place;
}

/** Opens the server's database for a command, which would find nothing in a new one. */
export function openExisting(dataDir: string, url?: string): Db {
  const missing = missingFile(dataDir, url);
  if (!missing) return openDatabase(dataDir, url);
  throw new Error(
    `There is no ${missing}. The command needs the server's TARMELO_DATA and TARMELO_DATABASE_URL.`,
  );
}

/** Whether a column holds one of a list, however long that is. */
export const isOneOf = (db: Db, column: string, values: readonly string[]): RawBuilder<SqlBool> =>
  idiomOf(db).isOneOf(column, values);

/** Whether a column contains a text, in capitals or not. */
export const holds = (db: Db, column: string, text: string): RawBuilder<SqlBool> =>
  idiomOf(db).holds(column, text);

/**
 * Runs a transaction alone among all that share one of its names. Left to itself, PostgreSQL would
 * run them together, find the conflict late, and make all but one begin again.
 */
export function alone<T>(
  db: Db,
  names: readonly string[],
  run: (trx: Transaction<Tables>) => Promise<T>,
): Promise<T> {
  const transaction = db.transaction();
  // SQLite lets only one transaction write at a time anyway.
  if (!isPostgres(db)) return transaction.execute(run);
  return transaction.setIsolationLevel('read committed').execute(async (trx) => {
    // A transaction that waits for two seconds begins again, and lets others pass meanwhile.
    await sql`select pg_advisory_xact_lock(hashtextextended(name, 0))
      from (select unnest(${names}::text[]) as name order by 1) as names,
        set_config('lock_timeout', '2s', true)`.execute(trx);
    return run(trx);
  });
}

/** The column whose value another row has already; undefined for any other error. */
export function takenColumn(error: Error): string | undefined {
  const { code, table, constraint = '' } = error as Partial<DatabaseError>;
  if (code !== '23505') return /UNIQUE constraint failed: (\S+)/.exec(error.message)?.[1];
  if (constraint === 'recordingOfSound') return 'recordings.audio';
  return constraint.replace(`${table}_`, `${table}.`).replace(/_key$/, '');
}

/** Whether a text holds a zero character, which nobody types and PostgreSQL can't store. */
export const isUnkeptText = (error: Error): boolean =>
  (error as Partial<DatabaseError>).code === '22021';
