import { SqliteDialect, SqliteDriver, type CompiledQuery, type DatabaseConnection } from 'kysely';
import type Database from 'libsql';
import { setTimeout } from 'node:timers/promises';

const PAUSE = 5;
const LONGEST_WAIT = 15_000;

const isBusy = (error: unknown): boolean =>
  String((error as { code?: unknown }).code).startsWith('SQLITE_BUSY');

/**
 * Begins whatever writes as a writer, a transaction and a single statement alike. One that met
 * another program's lock on its way would fail, and leave libsql with an old view of the data, in
 * which every later write fails too. While another program writes, writers wait and reads go on.
 */
class WritingDriver extends SqliteDriver {
  constructor(private readonly database: Database.Database) {
    super({ database });
  }

  override async acquireConnection(): Promise<DatabaseConnection> {
    const connection = await super.acquireConnection();
    return {
      executeQuery: (query) =>
        query.query.kind === 'SelectQueryNode' || this.database.inTransaction
          ? connection.executeQuery(query)
          : this.write(connection, query),
      streamQuery: (query, size) => connection.streamQuery(query, size),
    };
  }

  override async beginTransaction(): Promise<void> {
    const giveUpAt = performance.now() + LONGEST_WAIT;
    for (;;) {
      try {
        this.database.exec('begin immediate');
        return;
      } catch (error) {
        if (!isBusy(error) || performance.now() > giveUpAt) throw error;
      }
      await this.releaseConnection();
      await setTimeout(PAUSE);
      await super.acquireConnection();
    }
  }

  private async write<Row>(connection: DatabaseConnection, query: CompiledQuery) {
    await this.beginTransaction();
    try {
      const result = await connection.executeQuery<Row>(query);
      this.database.exec('commit');
      return result;
    } catch (error) {
      if (this.database.inTransaction) this.database.exec('rollback');
      throw error;
    }
  }
}

export class WritingDialect extends SqliteDialect {
  constructor(private readonly database: Database.Database) {
    super({ database });
  }

  override createDriver(): SqliteDriver {
    return new WritingDriver(this.database);
  }
}
