import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { expect, it } from 'vitest';

it('commands make no database where the server’s is missing', async () => {
  const root = await mkdtemp(join(tmpdir(), 'tarmelo-missing-'));
  const posts = join(root, 'posts.json');
  await writeFile(posts, '[]');
  const folder = join(root, 'data');
  const env = { ...process.env, TARMELO_DATA: folder, TARMELO_DATABASE_URL: '' };
  const run = (command: string, ...values: string[]) => {
    const program = fileURLToPath(new URL(`${command}.ts`, import.meta.url));
    return promisify(execFile)('node', ['--import', 'tsx', program, ...values], { env });
  };
  const runs = [
    run('make-admin', 'anna'),
    run('add-posts', posts),
    run('take-back-words', 'anna'),
    run('take-back-words'),
  ];
  for (const outcome of await Promise.allSettled(runs)) {
    const stderr = expect.stringMatching(/^There is no .*tarmelo\.db\. .*TARMELO_DATA.*\n$/);
    expect(outcome).toMatchObject({ reason: { code: 1, stderr } });
  }
  expect(existsSync(folder)).toBe(false);
  await rm(root, { recursive: true });
});
