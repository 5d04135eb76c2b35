/** `npm test`: installs what the tests need, then runs every check. */
import { spawnSync } from 'node:child_process';
import { findChromium } from './chromium.mjs';
import { installPackages, run } from './install.mjs';

/** The browser tests use the system's Chromium; where it may, this installs it. */
function installBrowser() {
  if (findChromium()) return;
  const hasApt = spawnSync('apt-get', ['--version'], { stdio: 'ignore' }).status === 0;
  if (process.getuid?.() === 0 && hasApt) {
    console.log('Installing Chromium …');
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] };
    run('apt-get', ['update', '-qq'], quiet);
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium'], {
      ...quiet,
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
    return;
  }
  console.error('The browser tests need Chromium: install it, or name its path in CHROMIUM.');
  process.exit(1);
}

installPackages();
run('npm', ['run', '--silent', 'lint']);
run('npm', ['run', '--silent', 'typecheck']);
run('npm', ['run', '--silent', 'test:unit']);
installBrowser();
run('npm', ['run', '--silent', 'build']);
run('npm', ['run', '--silent', 'test:e2e']);
