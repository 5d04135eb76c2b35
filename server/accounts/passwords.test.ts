import Database from 'libsql';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Backend } from '../backend';
import { countOf } from '../countOf';
import { openDatabase, sweep } from '../database';
import { DAY, MINUTE } from '../time';
import { networkOf } from './limits';
import { changePassword } from './passwords';
import { findCaller, openSession, renewSession, whileOpen } from './sessions';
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
  const open = async (token: string) => {
    const caller = await findCaller(backend, token);
    if (caller.state !== 'good') throw new Error('The session should be open');
    return { ...backend, ...caller, client: 'client', ip: '1.1.1.1' };
  };
  const owner = await open((await openSession(backend, old, 'phone')).token);
  const thief = await open(await renewSession(backend, owner.session, owner.user));
  await changePassword(owner, 'new password');
  await expect(openSession(backend, old, 'phone')).rejects.toThrow();
  await expect(changePassword(thief, 'his password')).rejects.toThrow();
  const bind = (call: typeof thief) => whileOpen(call, async () => 'bound');
  await expect(bind(thief)).rejects.toThrow();
  await expect(bind(owner), 'his copied session').rejects.toThrow();
});

it('sessions are removed when they have run out, but not because a clock is ahead for a day', async () => {
  const user = await createUser(backend, { publicId: 'dunhuang' });
  const { token } = await openSession(backend, user, 'phone');
  const start = Date.now();
  const sweepAfter = (days: number) => sweep(backend.db, start + days * DAY);
  const kept = () => countOf(backend.db.selectFrom('sessions').where('user', '=', user._id));

  await sweepAfter(0);
  for (const ahead of [1000, 1000.5, 1000.9]) await sweepAfter(ahead);
  await sweepAfter(1);
  expect(await findCaller(backend, token)).toMatchObject({ state: 'good' });
  // Sweeps as on a server that is started once a day.
  for (let day = 2; day <= 90; day++) await sweepAfter(day);
  expect(await kept()).toBe(1);
  for (const day of [91, 92]) await sweepAfter(day);
  expect(await kept()).toBe(0);
  expect(await countOf(backend.db.selectFrom('attempts')), 'traces of sweeps').toBeLessThan(4);
});

it('nothing prolongs a session that was told to end', async () => {
  const user = await createUser(backend, { publicId: 'yulin' });
  const { token } = await openSession(backend, user, 'phone');
  const later = Date.now() + DAY;
  const inAMinute = later + MINUTE;
  const another = new Database(join(dataDir, 'tarmelo.db'));
  let looks = 0;
  // Another call ends the session after it was read, before it can be prolonged.
  const now = () => {
    if (++looks === 2) another.exec(`update sessions set expiresAt = ${inAMinute}, renewable = -1`);
    return later;
  };
  const caller = await findCaller({ ...backend, now }, token);
  another.close();
  if (caller.state !== 'good') throw new Error('The session should be open');
  await expect(renewSession({ ...backend, now }, caller.session, user)).rejects.toThrow();
  const afterwards = { ...backend, now: () => inAMinute };
  expect(await findCaller(afterwards, token)).toEqual({ state: 'none' });
});

it.each([
  ['203.0.113.7', '::ffff:203.0.113.7', true],
  ['203.0.113.7', '203.0.113.8', false],
  ['203.0.113.7:50123', '203.0.113.7:50124', true],
  ['203.0.113.7:50123', '203.0.113.8:50123', false],
  ['[2001:db8:0:7::1]:443', '2001:db8:0:7::1', true],
  ['2001:db8:0:7::1', '2001:db8::7:a:b:c:d', true],
  ['2001:db8:0:7::1', '2001:db8:0:42::1', true],
  ['2001:db8:0:7::1', '2001:db8:0:107::1', false],
])('%s and %s are of one network: %s', (one, other, isSame) => {
  expect(networkOf(one) === networkOf(other)).toBe(isSame);
});
