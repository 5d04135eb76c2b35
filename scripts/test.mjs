/** `npm test`: installs what the tests need, then runs every check. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { installBrowser, needBrowser } from './chromium.mjs';
import { attempt, installPackages, run } from './install.mjs';
import { inTurn } from './turn.mjs';

/** Runs a script of package.json beside others; gives its status. */
async function beside(script) {
  const shell = process.platform === 'win32';
  const [status] = await once(
    spawn('npm', ['run', '--silent', script], { stdio: 'inherit', shell }),
    'close',
  );
  return status ?? 1;
}

await inTurn(() => installPackages('all'));
const checks = Promise.all(['lint', 'typecheck'].map(beside));
installBrowser();
if ((await checks).some((status) => status !== 0)) process.exit(1);
run('npm', ['run', '--silent', 'test:unit']);
needBrowser();
await inTurn(() => run('npm', ['run', '--silent', 'build']));

const inBrowser = ['run', '--silent', 'test:e2e'];
const status = attempt('npm', inBrowser);
if (status !== 0) {
  console.log('What failed runs once more, to leave a trace of it; the result stays.');
  attempt('npm', [...inBrowser, '--', '--last-failed', '--trace', 'on']);
  process.exit(status);
}
