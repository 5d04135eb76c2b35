import { sql, type SelectQueryBuilder, type SqlBool } from 'kysely';
import { setImmediate } from 'node:timers/promises';
import type { Tables } from './database';

/**
 * Reads rows a part at a time, so that other callers get their turn. They are ordered by columns that
 * together are different in each row, and the last ones come first.
 */
export async function* partsOf<Table extends keyof Tables, Row extends object>(
  rows: SelectQueryBuilder<Tables, Table, Row>,
  columns: (keyof Row & string)[],
  size = 2000,
): AsyncGenerator<Row[]> {
  const order = sql.join(columns.map((column) => sql`${sql.ref(column)} desc`));
  const key = sql.join(columns.map((column) => sql.ref(column)));
  const lastFirst = rows.orderBy(order).limit(size);
  let part = (await lastFirst.execute()) as Row[];
  for (let last = part.at(-1); last; last = part.at(-1)) {
    yield part;
    await setImmediate();
    const end = sql.join(columns.map((column) => last?.[column]));
    part = (await lastFirst.where(sql<SqlBool>`(${key}) < (${end})`).execute()) as Row[];
  }
}
