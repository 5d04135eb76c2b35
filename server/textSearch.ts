import { sql, type RawBuilder, type SqlBool } from 'kysely';

/**
 * Whether a column contains a text, in capitals or not; % and _ stand for themselves. The database
 * lowers both sides, since it may know fewer letters than this program.
 */
export const holds = (column: string, text: string): RawBuilder<SqlBool> =>
  sql<SqlBool>`lower(${sql.ref(column)}) like lower(${`%${text.replace(/[\\%_]/g, '\\$&')}%`}) escape '\\'`;
