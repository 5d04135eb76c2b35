import { sql, type RawBuilder, type SqlBool } from 'kysely';

/** Whether a column holds a text, in any case. What would stand for any letter is no exception. */
export const holds = (column: string, text: string): RawBuilder<SqlBool> =>
  sql<SqlBool>`lower(${sql.ref(column)}) like ${`%${text.toLowerCase().replace(/[\\%_]/g, '\\$&')}%`} escape '\\'`;
