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
  /** Whether a column contains a text, in capitals or not; every sign stands for itself. */
  holds(column: string, text: string): RawBuilder<SqlBool>;
}

/** Builds statements, but can't run them. */
const writer = (dialect: Omit<Dialect, 'createDriver'>): SchemaModule =>
  new Kysely<unknown>({ dialect: { ...dialect, createDriver: () => new DummyDriver() } }).schema;

const restOf = (column: string, place: RawBuilder<number>, { length }: string) =>
  sql<string>`substr(${sql.ref(column)}, ${place} + ${sql.lit(length)})`;

/** A letter as small and as capital; other signs alone. */
const casesOf = (sign: string): string[] =>
  [...new Set([sign, sign.toLowerCase(), sign.toUpperCase()])].filter(
    (one) => [...one].length === 1,
  );

/** A sign as it stands in a pattern of `glob`. */
const itself = (sign: string): string => sign.replace(/[*?[]/, '[$&]');

/**
 * Patterns of `glob` for texts that hold this one. SQLite itself knows the capitals of A to Z only.
 * Each case of the first letter has a pattern of its own: that is found fastest.
 */
function globsOf(text: string): string[] {
  const [first = '', ...others] = text;
  const rest = others.map((sign) => {
    const cases = casesOf(sign);
    return cases.length > 1 ? `[${cases.join('')}]` : itself(sign);
  });
  return casesOf(first).map((sign) => `*${itself(sign)}${rest.join('')}*`);
}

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
  holds: (column, text) =>
    sql`(${sql.join(
      globsOf(text).map((pattern) => sql`${sql.ref(column)} glob ${pattern}`),
      sql` or `,
    )})`,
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
  // The database lowers both sides, since it may know fewer letters than this program.
  holds: (column, text) =>
    sql`lower(${sql.ref(column)}) like lower(${`%${text.replace(/[\\%_]/g, '\\$&')}%`}) escape '\\'`,
};

export const isPostgres = (db: Db): boolean => db.getExecutor().adapter instanceof PostgresAdapter;

export const idiomOf = (db: Db): Idiom => (isPostgres(db) ? POSTGRES : SQLITE);
