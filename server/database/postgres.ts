import { Kysely, PostgresDialect, type Transaction, type TransactionBuilder } from 'kysely';
import { setTimeout } from 'node:timers/promises';
import pg from 'pg';
import { inTurns } from '../turns';
import { POSTGRES } from './idioms';
import type { Db, Tables } from './tables';
import { stepsFrom, VERSIONS } from './versions';

/** Types that `pg` gives as texts: times in milliseconds, and sums of them. Both fit a number. */
const NUMBERS = { int8: 20, numeric: 1700 };
for (const type of Object.values(NUMBERS)) pg.types.setTypeParser(type, Number);

const codeOf = (error: unknown): string => String((error as { code?: unknown }).code);

/**
 * Errors after which a transaction is run again: another one wrote at the same time, or held a lock
 * for long.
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

/** Connections of one server to the database; further calls wait for a free one. */
const CONNECTIONS = 10;
/** Transactions may wait for each other: the other connections are left to calls that only read. */
const TRANSACTIONS = 8;

/** A database whose transactions read, decide and write as if each were alone. */
class Serializable extends Kysely<Tables> {
  private readonly turn = inTurns(TRANSACTIONS);

  override transaction(): TransactionBuilder<Tables> {
    return this.repeated(super.transaction().setIsolationLevel('serializable'));
  }

  /** Runs a transaction again after a conflict, also one that was given another isolation level. */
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

/** An arbitrary number: the lock that a server holds while it brings the tables up to date. */
const MIGRATING = 7_204_111;

/** Runs on a connection without time limits, since a change to large tables takes long. */
async function bringUpToDate(client: pg.Client): Promise<void> {
  await client.query('begin');
  await client.query('select pg_advisory_xact_lock($1)', [MIGRATING]);
  const { rows } = await client.query(`select to_regclass('"schemaVersion"') as known`);
  if (!rows[0]?.known) await client.query(BASE);
  const { rows: versions } = await client.query('select version from "schemaVersion"');
  const { version } = versions[0] as { version: number };
  // An older server leaves newer tables as they are.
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
 * In milliseconds. A server that vanishes within a transaction keeps its locks until the first of
 * these limits; the others end statements that wait for them.
 */
const HOLDING = {
  idle_in_transaction_session_timeout: 5_000,
  lock_timeout: 10_000,
  statement_timeout: 30_000,
  query_timeout: 60_000,
};

/** Codes of errors that pass: the database, or the network before it, isn't up yet. */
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
    // Closing the connection undoes what isn't committed.
    await bringUpToDate(client).finally(() => client.end());
    const limits = { max: CONNECTIONS, ...REACHING, ...HOLDING };
    const connections = new pg.Pool({ connectionString: url, ...limits });
    // The pool replaces a broken connection. Without listeners its error would end the server.
    connections.on('error', (error) => console.error(error.message));
    connections.on('connect', (connection) => connection.on('error', () => {}));
    return connections;
  }
  return new Serializable({ dialect: new PostgresDialect({ pool }) });
}
