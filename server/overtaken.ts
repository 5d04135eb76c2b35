import { NoResultError } from 'kysely';

/** The errors for a reference to a row that has gone: PostgreSQL's and SQLite's. */
const ROW_GONE = new Set(['23503', 'SQLITE_CONSTRAINT_FOREIGNKEY']);

/**
 * Whether a call failed because somebody else was faster: what it had read, such as the caller's own
 * account, was deleted or changed before it wrote.
 */
export const isOvertaken = (error: unknown): boolean =>
  error instanceof NoResultError || ROW_GONE.has(String((error as { code?: unknown }).code));
