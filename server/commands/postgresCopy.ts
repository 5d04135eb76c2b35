import { execFile } from 'node:child_process';
import { userInfo } from 'node:os';
import { promisify } from 'node:util';
import pg from 'pg';
import { UPLOADS_MARK } from '../files/folderMark';

/** What an address says of its certificates, as PostgreSQL's tools read it. */
const securityOf = (address: string) =>
  Object.fromEntries(
    [...new URLSearchParams(address.split('?')[1])]
      .filter(([name]) => /^ssl(mode|rootcert|cert|key)$/.test(name))
      .map(([name, value]) => [
        `PG${name.toUpperCase()}`,
        value === 'no-verify' ? 'require' : value,
      ]),
  );

/** Whom an address without a user means: cron doesn't set USER. A container's user may have no name. */
function systemUser(): string | undefined {
  try {
    return userInfo().username;
  } catch {
    return undefined;
  }
}

/** Reads the mark by which a PostgreSQL knows its uploads ("" for none), and what its own tools need to reach it. */
export async function reachPostgres(address: string) {
  pg.defaults.user ??= systemUser();
  const client = new pg.Client(address);
  const { host, port, user = '', password, database = '' } = client;
  const env = { PGHOST: host, PGPORT: `${port}`, PGUSER: user, PGDATABASE: database };
  await client.connect().catch((cause) => {
    throw new Error(`PostgreSQL can't be reached: ${cause.message || cause.code}`, { cause });
  });
  try {
    const { rows } = await client.query("select to_regclass('marks') is not null as has");
    const marks = rows[0].has
      ? await client.query('select mark from marks where name = $1', [UPLOADS_MARK])
      : undefined;
    return {
      mark: String(marks?.rows[0]?.mark ?? ''),
      env: { ...env, ...(password && { PGPASSWORD: password }), ...securityOf(address) },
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
