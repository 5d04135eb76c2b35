import { sql, type RawBuilder, type SqlBool } from 'kysely';

/**
 * Whether a column holds a text, in any case. What would stand for any letter is no exception. The
 * database may lower fewer letters than this program does, so it lowers both sides.
 */
export const holds = (column: string, text: string): RawBuilder<SqlBool> =>
  sql<SqlBool>`lower(${sql.ref(column)}) like lower(${`%${text.replace(/[\\%_]/g, '\\$&')}%`}) escape '\\'`;
