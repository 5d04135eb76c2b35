import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** Where the commands of one folder meet: one of them listens there, and the others hear it end. */
function meetingPlace() {
  const folder = `${process.getuid?.()} ${process.cwd()}`;
  const name = `tarmelo-${createHash('sha256').update(folder).digest('hex').slice(0, 16)}`;
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  // Such a name goes with its process; a file may outlive it.
  return process.platform === 'linux' ? `\0${name}` : join(tmpdir(), name);
}

const untilItEnds = (place) =>
  new Promise((resolve) => {
    const other = connect(place);
    other.on('connect', () => console.log('Waiting for another start in this folder …'));
    other.on('error', ({ code }) => {
      // It was killed and has left its name there.
      if (code === 'ECONNREFUSED') rmSync(place, { force: true });
    });
    other.on('close', resolve);
  });

/**
 * Runs what must not run twice at once in this folder. `work` holds up this process, so that whoever
 * waits is answered when it is done; the system answers for a process that was killed.
 */
export async function inTurn(work) {
  const place = meetingPlace();
  const door = createServer((waiting) => waiting.destroy());
  const isTaken = () =>
    once(door.listen(place), 'listening').then(
      () => false,
      // Where nobody can listen, nobody waits.
      ({ code }) => code === 'EADDRINUSE',
    );
  while (await isTaken()) await untilItEnds(place);
  work();
  door.close();
}
