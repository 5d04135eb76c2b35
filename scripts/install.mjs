import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { createHash } from 'node:crypto';

/** Runs a command in this terminal; gives its status, which is 0 when all went well. */
export function attempt(command, args, options = {}) {
  const { status } = spawnSync(command, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  });
  return status ?? 1;
}

/** The same, but ends the whole script when it fails. */
export function run(...command) {
  const status = attempt(...command);
  if (status !== 0) process.exit(status);
}

const MARK = 'node_modules/.installed-from';
const ALL = 'all';

/**
 * Installs the packages that package-lock.json names, unless they already are. Whoever only runs the
 * app gets no others: the tests bring a browser's driver and a database of their own.
 */
export function installPackages(which = 'needed to run') {
  const version = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
  const installed = existsSync(MARK) ? readFileSync(MARK, 'utf8') : '';
  if ([`${version} ${which}`, `${version} ${ALL}`].includes(installed)) return;
  console.log('Installing packages …');
  // What only adds leaves a running server its packages.
  const command = installed.startsWith(version) ? ['install', '--no-save'] : ['ci'];
  const extent = which === ALL ? '--include=dev' : '--omit=dev';
  run('npm', [...command, '--no-audit', '--no-fund', '--loglevel=error', extent]);
  writeFileSync(MARK, `${version} ${which}`);
}
