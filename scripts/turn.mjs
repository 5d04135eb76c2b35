import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** The socket of this folder's commands: one of them listens there, the others hear it end. */
function meetingPlace() {
  const folder = `${process.getuid?.()} ${process.cwd()}`;
  const name = `tarmelo-${createHash('sha256').update(folder).digest('hex').slice(0, 16)}`;
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  // On Linux the name goes with its process; elsewhere a file may outlive it.
  return process.platform === 'linux' ? `\0${name}` : join(tmpdir(), name);
}

const untilItEnds = (place) =>
  new Promise((resolve) => {
    const other = connect(place);
    other.on('connect', () => console.log('Waiting for another start in this folder …'));
    other.on('error', ({ code }) => {
      // The other command was killed and has left its file there.
      if (code === 'ECONNREFUSED') rmSync(place, { force: true });
    });
    other.on('close', resolve);
  });

/**
 * Runs work that must not run twice at once in this folder. As `work` blocks this process, waiting
 * commands are answered only when it is done, or by the system if this process is killed.
 */
export async function inTurn(work) {
  const place = meetingPlace();
  const door = createServer((waiting) => waiting.destroy());
  const isTaken = () =>
    once(door.listen(place), 'listening').then(
      () => false,
      // On any other error nobody can listen here, so nobody has to wait.
      ({ code }) => code === 'EADDRINUSE',
    );
  while (await isTaken()) await untilItEnds(place);
  work();
  door.close();
}
