import { execFile } from 'node:child_process';
import { promisify } from 'node:util';

/** Writes a whole PostgreSQL into a file, by its own tool. Other users of this machine don't see the password. */
export async function dumpPostgres(address: string, file: string): Promise<void> {
  const url = new URL(address);
  const password = decodeURIComponent(url.password);
  url.password = '';
  const env = password ? { ...process.env, PGPASSWORD: password } : process.env;
  try {
    await promisify(execFile)('pg_dump', ['--no-owner', `--file=${file}`, url.href], { env });
  } catch (cause) {
    const { code, stderr } = cause as { code?: unknown; stderr?: string };
    const reason = code === 'ENOENT' ? 'install PostgreSQL’s client, which has it.' : stderr;
    throw new Error(`pg_dump can't save the database: ${reason?.trim()}`, { cause });
  }
}
