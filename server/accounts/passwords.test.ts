import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Backend } from '../backend';
import { openDatabase, sweep } from '../database';
import { DAY } from '../time';
import { networkOf } from './limits';
import { changePassword } from './passwords';
import { findCaller, openSession } from './sessions';
import { createUser } from './users';

let dataDir: string;
let backend: Backend;

beforeAll(async () => {
  dataDir = await mkdtemp(join(tmpdir(), 'tarmelo-'));
  backend = { db: openDatabase(dataDir), now: Date.now } as Backend;
});
afterAll(async () => {
  await backend.db.destroy();
  await rm(dataDir, { recursive: true });
});

it('a new password stops whatever is under way with the old one', async () => {
  const old = await createUser(backend, { publicId: 'mogao', passwordHash: 'old' });
  const open = async () => {
    const caller = await findCaller(backend, (await openSession(backend, old, 'phone')).token);
    if (caller.state !== 'good') throw new Error('The session should be open');
    return { ...backend, ...caller };
  };
  const [owner, thief] = [await open(), await open()];
  await changePassword(owner, 'new password');
  await expect(openSession(backend, old, 'phone')).rejects.toThrow();
  await expect(changePassword(thief, 'his password')).rejects.toThrow();
});

it('a start with the clock ahead signs nobody out', async () => {
  const user = await createUser(backend, { publicId: 'dunhuang' });
  const { token } = await openSession(backend, user, 'phone');
  const wrongTime = Date.now() + 1000 * DAY;
  await sweep(backend.db, wrongTime, 0);
  expect(await findCaller(backend, token)).toMatchObject({ state: 'good' });
  await sweep(backend.db, wrongTime, DAY);
  expect(await findCaller(backend, token)).toEqual({ state: 'none' });
});

it.each([
  ['203.0.113.7', '::ffff:203.0.113.7', true],
  ['203.0.113.7', '203.0.113.8', false],
  ['2001:db8:0:7::1', '2001:db8::7:a:b:c:d', true],
  ['2001:db8:0:7::1', '2001:db8:0:42::1', true],
  ['2001:db8:0:7::1', '2001:db8:0:107::1', false],
])('%s and %s are of one network: %s', (one, other, isSame) => {
  expect(networkOf(one) === networkOf(other)).toBe(isSame);
});
