/**
 * `npm start`: installs what is missing, builds the app and serves it. The server runs in this
 * process, and this process takes the place of npm's shell where it can: some shells keep a signal
 * to themselves.
 */
import { existsSync } from 'node:fs';
import { endWithNpm } from './end-with-npm.mjs';
import { attempt, installPackages } from './install.mjs';
import { differing } from './settings.mjs';
import { inTurn } from './turn.mjs';

endWithNpm();
if (differing.length > 0) {
  const names = differing.join(' and ');
  console.error(`This start has another ${names} than .env, where a nightly backup looks for it.`);
}
await inTurn(() => {
  installPackages();
  const status = attempt('npm', ['run', '--silent', 'build']);
  if (status === 0) return;
  // `sw.js` is written last: with it the app of the start before is whole, and serves when a full
  // disk lets no build begin.
  if (!existsSync(`${process.env.TARMELO_WEB || 'dist'}/sw.js`)) process.exit(status);
  console.error("The app can't be built. The one from the start before is served.");
});
const { register } = await import('tsx/esm/api');
register();
await import('../server/main.ts');
