import {
  DummyDriver,
  Kysely,
  PostgresAdapter,
  PostgresIntrospector,
  PostgresQueryCompiler,
  sql,
  SqliteAdapter,
  SqliteIntrospector,
  SqliteQueryCompiler,
  type ColumnDefinitionBuilder,
  type CreateTableBuilder,
  type Dialect,
  type RawBuilder,
  type SchemaModule,
  type SqlBool,
} from 'kysely';
import type { Db } from './tables';

/** The pieces of SQL that differ between SQLite and PostgreSQL. */
export interface Idiom {
  schema: SchemaModule;
  createTable(name: string): CreateTableBuilder<string>;
  /** A table whose rows are read in the order in which they came: by `rowid`. */
  createList(name: string): CreateTableBuilder<string>;
  integer: 'integer' | 'bigint';
  real: 'real' | 'double precision';
  /** Makes a column the key, which the database numbers. */
  counter(column: ColumnDefinitionBuilder): ColumnDefinitionBuilder;
  /** An entry of a column that holds a list as JSON. */
  itemOf(column: string, place: number): RawBuilder<string>;
  /** The part of a column's text that follows a certain text. */
  behind(column: string, text: string): RawBuilder<string>;
  /** Whether a column holds one of some values, however many they are. */
  isOneOf(column: string, values: readonly string[]): RawBuilder<SqlBool>;
}

/** Builds statements, but can't run them. */
const writer = (dialect: Omit<Dialect, 'createDriver'>): SchemaModule =>
  new Kysely<unknown>({ dialect: { ...dialect, createDriver: () => new DummyDriver() } }).schema;

const restOf = (column: string, place: RawBuilder<number>, { length }: string) =>
  sql<string>`substr(${sql.ref(column)}, ${place} + ${sql.lit(length)})`;

const sqlite = writer({
  createAdapter: () => new SqliteAdapter(),
  createIntrospector: (db) => new SqliteIntrospector(db),
  createQueryCompiler: () => new SqliteQueryCompiler(),
});

export const SQLITE: Idiom = {
  schema: sqlite,
  createTable: (name) => sqlite.createTable(name).modifyEnd(sql`strict`),
  // SQLite numbers the rows of every table by `rowid`.
  createList: (name) => SQLITE.createTable(name),
  integer: 'integer',
  real: 'real',
  counter: (column) => column.primaryKey(),
  itemOf: (column, place) => sql`${sql.ref(column)} ->> ${sql.lit(place)}`,
  behind: (column, text) => restOf(column, sql`instr(${sql.ref(column)}, ${sql.lit(text)})`, text),
  isOneOf: (column, values) =>
    sql`${sql.ref(column)} in (select value from json_each(${JSON.stringify(values)}))`,
};

const postgres = writer({
  createAdapter: () => new PostgresAdapter(),
  createIntrospector: (db) => new PostgresIntrospector(db),
  createQueryCompiler: () => new PostgresQueryCompiler(),
});

const numbered = (column: ColumnDefinitionBuilder) => column.generatedByDefaultAsIdentity();

export const POSTGRES: Idiom = {
  schema: postgres,
  createTable: (name) => postgres.createTable(name),
  createList: (name) => postgres.createTable(name).addColumn('rowid', 'bigint', numbered),
  integer: 'bigint',
  real: 'double precision',
  counter: (column) => numbered(column).primaryKey(),
  // An index takes only what never changes: `itemOf` in `postgres.ts` says so of JSON texts.
  itemOf: (column, place) => sql`"itemOf"(${sql.ref(column)}, ${sql.lit(place)})`,
  behind: (column, text) => restOf(column, sql`strpos(${sql.ref(column)}, ${sql.lit(text)})`, text),
  isOneOf: (column, values) => sql`${sql.ref(column)} = any(${values})`,
};

export const isPostgres = (db: Db): boolean => db.getExecutor().adapter instanceof PostgresAdapter;

export const idiomOf = (db: Db): Idiom => (isPostgres(db) ? POSTGRES : SQLITE);
