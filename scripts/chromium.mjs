import { spawnSync } from 'node:child_process';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome'];

/** Path of the system's Chromium, or of the one that CHROMIUM names; undefined without one. */
export const findChromium = () =>
  process.env.CHROMIUM ||
  NAMES.map((name) => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim()).find(
    Boolean,
  );
