/** `npm test`: installs what the tests need, then runs every check. */
import { installBrowser } from './chromium.mjs';
import { attempt, installPackages, run } from './install.mjs';
import { inTurn } from './turn.mjs';

await inTurn(() => installPackages('all'));
run('npm', ['run', '--silent', 'lint']);
run('npm', ['run', '--silent', 'typecheck']);
run('npm', ['run', '--silent', 'test:unit']);
installBrowser();
await inTurn(() => run('npm', ['run', '--silent', 'build']));

const inBrowser = ['run', '--silent', 'test:e2e'];
const status = attempt('npm', inBrowser);
if (status !== 0) {
  console.log('What failed runs once more, to leave a trace of it; the result stays.');
  attempt('npm', [...inBrowser, '--', '--last-failed', '--trace', 'on']);
  process.exit(status);
}
