import { Kysely } from 'kysely';
import Database from 'libsql';
import { join } from 'node:path';
import { SQLITE } from './idioms';
import { LocalDialect } from './localDriver';
import type { Db, Tables } from './tables';
import { stepsFrom, VERSIONS } from './versions';

/** Several programs may open a new database at once: only one of them makes its tables. */
function bringUpToDate(database: Database.Database): void {
  database.exec('begin immediate');
  const { user_version: version } = database.prepare('pragma user_version').get() as {
    user_version: number;
  };
  // A server of an older version finds more than it knows, and leaves it.
  if (version < VERSIONS.length) {
    for (const step of stepsFrom(version, SQLITE)) database.exec(step);
    database.exec(`pragma user_version = ${VERSIONS.length}`);
  }
  database.exec('commit');
}

/** The database that is a file of a folder. */
export function openFile(dataDir: string): Db {
  const path = join(dataDir, 'tarmelo.db');
  const open = () => {
    const database = new Database(path);
    database.pragma('busy_timeout = 5000');
    return database;
  };
  const writer = open();
  writer.pragma('journal_mode = WAL');
  writer.pragma('foreign_keys = ON');
  bringUpToDate(writer);
  // From here on, the dialect waits for other programs and for the disk, and holds up nobody.
  writer.pragma('busy_timeout = 0');
  writer.pragma('synchronous = NORMAL');
  return new Kysely<Tables>({ dialect: new LocalDialect(open(), writer, `${path}-wal`) });
}
