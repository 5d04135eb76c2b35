import { spawnSync } from 'node:child_process';
import { attempt } from './install.mjs';

/** The headless shell comes first: a whole browser loads hidden pages of its own for each window. */
const NAMES = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'];

/** Path of the system's Chromium, or of the one that CHROMIUM names; undefined without one. */
export const findChromium = () =>
  process.env.CHROMIUM ||
  NAMES.map((name) => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim()).find(
    Boolean,
  );

const works = (command, args) => spawnSync(command, args, { stdio: 'ignore' }).status === 0;

/** Debian's packages; without faces for them, scripts are drawn as boxes of the wrong width. */
const PACKAGES = ['chromium-headless-shell', 'fontconfig', 'fonts-noto-cjk', 'fonts-noto-core'];

/** The tests and pictures use the system's Chromium; where it may, this installs it. */
export function installBrowser() {
  if (findChromium() || process.getuid?.() !== 0 || !works('apt-get', ['--version'])) return;
  console.log('Installing Chromium …');
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  const quiet = { stdio: ['ignore', 'ignore', 'inherit'], env };
  attempt('apt-get', ['update', '-qq'], quiet);
  attempt('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...PACKAGES], quiet);
}

/** Ends the script where there is no browser, and none can be installed. */
export function needBrowser() {
  installBrowser();
  if (findChromium()) return;
  console.error('The browser tests need Chromium: install it, or name its path in CHROMIUM.');
  process.exit(1);
}
