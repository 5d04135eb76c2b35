import { Kysely, PostgresDialect, type Transaction, type TransactionBuilder } from 'kysely';
import { setTimeout } from 'node:timers/promises';
import pg from 'pg';
import { inTurns } from '../turns';
import { POSTGRES } from './idioms';
import type { Db, Tables } from './tables';
import { stepsFrom, VERSIONS } from './versions';

/** Times are counted in milliseconds, and sums of them don't fit into what comes as a number. */
const NUMBERS = { int8: 20, numeric: 1700 };
for (const type of Object.values(NUMBERS)) pg.types.setTypeParser(type, Number);

const codeOf = (error: unknown): string => String((error as { code?: unknown }).code);

/**
 * What fails because somebody else wrote at the same time, or held a lock for long, goes well when it
 * is done again.
 */
const CONFLICTS = new Set(['40001', '40P01', '55P03']);
const LONGEST_TRYING = 30_000;

async function repeat<T>(run: () => Promise<T>): Promise<T> {
  const giveUpAt = performance.now() + LONGEST_TRYING;
  for (let attempt = 1; ; attempt++) {
    try {
      return await run();
    } catch (error) {
      if (!CONFLICTS.has(codeOf(error)) || performance.now() > giveUpAt) throw error;
      await setTimeout(Math.random() * 10 * attempt);
    }
  }
}

/** So many calls of one server use the database at once; others wait for a connection. */
const CONNECTIONS = 10;
/** Transactions may wait for each other: calls that only read always find a connection. */
const TRANSACTIONS = 8;

/** Its transactions read, decide and write as if each were alone. */
class Serializable extends Kysely<Tables> {
  private readonly turn = inTurns(TRANSACTIONS);

  override transaction(): TransactionBuilder<Tables> {
    return this.repeated(super.transaction().setIsolationLevel('serializable'));
  }

  /** Whichever way the transaction is begun. */
  private repeated(builder: TransactionBuilder<Tables>): TransactionBuilder<Tables> {
    const execute = builder.execute.bind(builder);
    const setIsolationLevel = builder.setIsolationLevel.bind(builder);
    builder.execute = <T>(run: (trx: Transaction<Tables>) => Promise<T>) =>
      repeat(() => this.turn('', () => execute(run)));
    builder.setIsolationLevel = (level) => this.repeated(setIsolationLevel(level));
    return builder;
  }
}

const BASE = `
  create function "itemOf"(list text, place int) returns text
    language sql immutable as 'select list::json ->> place';
  create table "schemaVersion" (version bigint not null);
  insert into "schemaVersion" values (0);`;

/** Any number: whoever brings the tables up to date holds the lock of this name. */
const MIGRATING = 7_204_111;

/** A connection of its own, since a change to large tables takes its time. */
async function bringUpToDate(client: pg.Client): Promise<void> {
  await client.query('begin');
  await client.query('select pg_advisory_xact_lock($1)', [MIGRATING]);
  const { rows } = await client.query(`select to_regclass('"schemaVersion"') as known`);
  if (!rows[0]?.known) await client.query(BASE);
  const { rows: versions } = await client.query('select version from "schemaVersion"');
  const { version } = versions[0] as { version: number };
  // A server of an older version finds more than it knows, and leaves it.
  if (version < VERSIONS.length) {
    for (const step of stepsFrom(version, POSTGRES)) await client.query(step);
    await client.query('update "schemaVersion" set version = $1', [VERSIONS.length]);
  }
  await client.query('commit');
}

/** In milliseconds: a database that can't be reached gives an error, and nobody waits for ever. */
const REACHING = {
  connectionTimeoutMillis: 10_000,
  keepAlive: true,
  keepAliveInitialDelayMillis: 30_000,
};
/**
 * A server that vanishes within a transaction keeps its locks: it loses them when the database has
 * heard nothing of it for so long, and whoever waits for them gives up before he holds up others.
 */
const HOLDING = {
  idle_in_transaction_session_timeout: 5_000,
  lock_timeout: 10_000,
  statement_timeout: 30_000,
  query_timeout: 60_000,
};

/** The database itself, or the network before it, isn't there yet: it refuses nobody. */
const AWAY = /^(E[A-Z_]+|57P0[123]|08\w{3}|53300|undefined)$/;
const PAUSE = 2_000;

/** Waits for a database that starts later than its servers. */
async function reach(url: string): Promise<pg.Client> {
  for (let said = ''; ; await setTimeout(PAUSE)) {
    const client = new pg.Client({ connectionString: url, ...REACHING });
    try {
      await client.connect();
      return client;
    } catch (error) {
      if (!AWAY.test(codeOf(error))) throw error;
      const reason = `The database can't be reached yet: ${(error as Error).message || codeOf(error)}`;
      if (reason !== said) console.error(reason);
      said = reason;
    }
  }
}

/** The tables are made, or brought up to date, before the first statement runs. */
export function openPostgres(url: string): Db {
  async function pool(): Promise<pg.Pool> {
    const client = await reach(url);
    // What isn't committed is undone with the connection.
    await bringUpToDate(client).finally(() => client.end());
    const limits = { max: CONNECTIONS, ...REACHING, ...HOLDING };
    const connections = new pg.Pool({ connectionString: url, ...limits });
    // One that breaks is replaced by a new one; whoever was using it hears of it by his statement.
    connections.on('error', (error) => console.error(error.message));
    connections.on('connect', (connection) => connection.on('error', () => {}));
    return connections;
  }
  return new Serializable({ dialect: new PostgresDialect({ pool }) });
}
