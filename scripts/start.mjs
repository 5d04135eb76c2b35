/**
 * `npm start`: installs what is missing, builds the app and serves it. The server runs in this
 * process, and this process takes the place of npm's shell where it can: some shells keep a signal
 * to themselves.
 */
import { endWithNpm } from './end-with-npm.mjs';
import { installPackages, run } from './install.mjs';
import { inTurn } from './turn.mjs';

endWithNpm();
await inTurn(() => {
  installPackages();
  run('npm', ['run', '--silent', 'build']);
});
const { register } = await import('tsx/esm/api');
register();
await import('../server/main.ts');
