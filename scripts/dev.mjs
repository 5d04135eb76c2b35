/** `npm run dev`: the backend, and the app that reloads while you write. */
import { spawn } from 'node:child_process';
import { endWithNpm } from './end-with-npm.mjs';
import { installPackages } from './install.mjs';
import './settings.mjs';
import { inTurn } from './turn.mjs';

endWithNpm();
await inTurn(() => installPackages());
const backendPort = process.env.BACKEND_PORT ?? '8081';
const node = (args, env = {}) =>
  spawn(process.execPath, args, { stdio: 'inherit', env: { ...process.env, ...env } });
const running = [
  node(['--watch-path=server', '--import', 'tsx', 'server/main.ts'], { PORT: backendPort }),
  node(['node_modules/vite/bin/vite.js'], { BACKEND_PORT: backendPort }),
];
const stop = () => running.forEach((child) => child.kill());
for (const child of running) child.on('exit', stop);
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
