import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { unfitPackages } from './install.mjs';

it.each<[string, string, object, string[]]>([
  ['what fits', 'all', {}, []],
  ['another version', 'needed to run', { app: { version: '2' } }, ['app']],
  ['what is missing', 'needed to run', { app: undefined }, ['app']],
  ['one for other machines', 'all', { machine: undefined }, []],
  ['no tests where only the app runs', 'needed to run', { tests: undefined }, []],
  ['the tests’ where they run', 'all', { tests: undefined }, ['tests']],
])('finds the packages to install: %s', (_, which, changes, unfit) => {
  const wanted = {
    '': { version: '1' },
    app: { version: '1' },
    tests: { version: '1', dev: true },
    machine: { version: '1', optional: true },
  };
  expect(unfitPackages(wanted, { ...wanted, ...changes }, which)).toEqual(unfit);
});

it('two commands in one folder take turns, and none waits for one that was killed', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'tarmelo-turn-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  const turn = new URL('./turn.mjs', import.meta.url).href;
  const work = `console.log('begins'); const end = Date.now() + Number(process.argv[1]);
    while (Date.now() < end); console.log('ends');`;
  const script = `import { inTurn } from '${turn}'; await inTurn(() => { ${work} });`;
  const said: string[] = [];
  const start = async (name: string, duration: number) => {
    const args = ['--input-type=module', '-e', script, String(duration)];
    const child = spawn(process.execPath, args, { cwd: folder });
    child.stdout.on('data', (text) => said.push(`${name} ${String(text).split(' ')[0]?.trim()}`));
    await once(child.stdout, 'data');
    return child;
  };
  const killed = await start('killed', 60_000);
  const next = await start('next', 200);
  expect(said).toEqual(['killed begins', 'next Waiting']);
  killed.kill('SIGKILL');
  await once(next, 'close');
  expect(said.slice(2)).toEqual(['next begins', 'next ends']);
});
