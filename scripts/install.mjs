import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

/** Runs a command in this terminal; gives its status, which is 0 when all went well. */
export function attempt(command, args, options = {}) {
  const { status } = spawnSync(command, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  });
  return status ?? 1;
}

/** Runs a command as `attempt()` does, but ends the whole script when it fails. */
export function run(...command) {
  const status = attempt(...command);
  if (status !== 0) process.exit(status);
}

/** npm's own list of the packages that are installed. */
const INSTALLED = 'node_modules/.package-lock.json';
const ALL = 'all';

const packagesOf = (path) =>
  existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')).packages : {};

/** The places of packages that are missing or have another version than they should. */
export function unfitPackages(wanted, installed, which) {
  const places = Object.keys(wanted).filter(
    (place) => place && (which === ALL || !wanted[place].dev),
  );
  return places.filter((place) =>
    // An optional package may be for other machines.
    installed[place] ? installed[place].version !== wanted[place].version : !wanted[place].optional,
  );
}

/** Ends the whole script where its Node can't run the packages: see `engines` in package.json. */
function needNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  const isFit = major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19);
  if (isFit) return;
  console.error(`This is Node ${process.versions.node}. Install Node 24, then start again.`);
  process.exit(1);
}

/**
 * Installs the packages that package-lock.json names, unless they already are. The tests' packages
 * are large: without "all" they aren't added, but stay if they are there.
 */
export function installPackages(which = 'needed to run') {
  needNode();
  const installed = packagesOf(INSTALLED);
  const unfit = unfitPackages(packagesOf('package-lock.json'), installed, which);
  if (unfit.length === 0) return;
  console.log('Installing packages …');
  const isEmpty = Object.keys(installed).length === 0;
  // `npm install` only adds; `npm ci` would first take a running server its packages.
  const onlyAdds = !isEmpty && unfit.every((place) => !installed[place]);
  const command = onlyAdds ? ['install', '--no-save'] : ['ci'];
  const hasTests = Object.values(installed).some(({ dev }) => dev);
  const extent = which === ALL || hasTests ? '--include=dev' : '--omit=dev';
  run('npm', [...command, '--no-audit', '--no-fund', '--loglevel=error', extent]);
}
