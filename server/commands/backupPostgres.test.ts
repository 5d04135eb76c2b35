import { execFile } from 'node:child_process';
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { expect, it } from 'vitest';
import { openDatabase } from '../database';
import { claimFolder } from '../files/folderMark';
import { uploadsIn } from '../files/storeFile';
import { newPostgres } from '../testPostgres';

it('saves a PostgreSQL by its own tool, and no other one in its place', async () => {
  const root = await mkdtemp(join(tmpdir(), 'tarmelo-dump-'));
  const [dataDir, folder] = [join(root, 'data'), join(root, 'backup')];
  await mkdir(folder);
  const url = (await newPostgres()) ?? '';
  const db = openDatabase(dataDir, url);
  await claimFolder({ db, uploadsDir: uploadsIn(dataDir) });
  await db.destroy();

  const setTool = (text: string) =>
    writeFile(join(root, 'pg_dump'), `#!/bin/sh\n${text}\n`, { mode: 0o755 });
  function backUp(address = url) {
    const command = fileURLToPath(new URL('back-up.ts', import.meta.url));
    const places = { TARMELO_DATA: dataDir, TARMELO_DATABASE_URL: address };
    const env = { ...process.env, ...places, PATH: `${root}:${process.env.PATH}` };
    return promisify(execFile)('node', ['--import', 'tsx', command, folder], { env });
  }
  const saved = () => readFile(join(folder, 'tarmelo.sql'), 'utf8');

  await setTool('echo "$PGUSER $PGPASSWORD $PGDATABASE" > "${2#--file=}"');
  await backUp();
  const copy = await saved();
  expect(copy).toBe(`tests tests ${new URL(url).pathname.slice(1)}\n`);

  await expect(backUp(await newPostgres())).rejects.toMatchObject({
    code: 1,
    stderr: expect.stringContaining("don't belong together"),
  });
  await setTool('echo "no room" >&2; exit 1');
  const stderr = "pg_dump can't save the database: no room\n";
  await expect(backUp()).rejects.toMatchObject({ code: 1, stderr });
  expect(await saved()).toBe(copy);
  await rm(root, { recursive: true });
});
