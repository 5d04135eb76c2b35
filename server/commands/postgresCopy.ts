import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import pg from 'pg';
import { UPLOADS_MARK } from '../files/folderMark';

/** Reads the mark by which a PostgreSQL knows its uploads ("" for none), and what its own tools need to reach it. */
export async function reachPostgres(address: string) {
  const client = new pg.Client(address);
  const { host, port, user = '', password, database = '' } = client;
  const env = { PGHOST: host, PGPORT: `${port}`, PGUSER: user, PGDATABASE: database };
  const secured = /[?&]sslmode=([a-z-]+)/.exec(address)?.[1]?.replace('no-verify', 'require');
  await client.connect();
  try {
    const { rows } = await client.query("select to_regclass('marks') is not null as has");
    const marks = rows[0].has
      ? await client.query('select mark from marks where name = $1', [UPLOADS_MARK])
      : undefined;
    return {
      mark: String(marks?.rows[0]?.mark ?? ''),
      env: {
        ...env,
        ...(password && { PGPASSWORD: password }),
        ...(secured && { PGSSLMODE: secured }),
      },
    };
  } finally {
    await client.end();
  }
}

/** Writes a whole PostgreSQL into a file. Other users of this machine don't see its password. */
export async function dumpPostgres(
  env: Readonly<Record<string, string>>,
  file: string,
): Promise<void> {
  try {
    const own = { ...process.env, ...env };
    await promisify(execFile)('pg_dump', ['--no-owner', `--file=${file}`], { env: own });
  } catch (cause) {
    const { code, stderr } = cause as { code?: unknown; stderr?: string };
    const reason = code === 'ENOENT' ? 'install PostgreSQL’s client, which has it.' : stderr;
    throw new Error(`pg_dump can't save the database: ${reason?.trim()}`, { cause });
  }
}
