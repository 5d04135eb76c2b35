import { sql } from 'kysely';
import { afterEach, expect, it, vi } from 'vitest';
import { freeSpaceOf } from './files/diskSpace';
import { TestDevice } from './testDevice';
import { startTestServer } from './testing';
import { HOUR } from './time';

afterEach(() => void vi.restoreAllMocks());

it('refuses uploads while the disk is nearly full, and logs once who stored most', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const enough = 2 * 1024 ** 3;
  let free = enough;
  const server = await startTestServer({ freeSpace: async () => free });
  const [speaker, another] = [new TestDevice(server), new TestDevice(server)];
  const { data } = await speaker.signIn();
  await another.signIn();
  const upload = async (by: TestDevice, bytes = 10) => {
    const sound = Buffer.concat([Buffer.from('ID3'), Buffer.alloc(bytes)]);
    const type = 'application/octet-stream';
    const answer = await by.post('/api/upload?path=language-records/a.mp3', sound, type);
    return { status: answer.status, ...((await answer.json()) as object) };
  };
  await upload(another);
  const picture = `\xff\xd8\xff${'a'.repeat(500_000)}`;
  await new TestDevice(server).upload('feedback/a.jpg', picture, 'image/jpeg');
  expect(await upload(speaker, 3_000_000)).toMatchObject({ status: 200 });
  expect(log).not.toHaveBeenCalled();
  free--;
  for (let n = 0; n < 3; n++) {
    const refusal = { status: 429, result: { reason: 'tooManyUploads' } };
    expect(await upload(another)).toMatchObject(refusal);
  }
  expect(log).toHaveBeenCalledOnce();
  expect(log.mock.lastCall?.[0]).toContain(`by ${data.id} (4 MB), all guests (1 MB), `);
  free++;
  expect(await upload(another)).toMatchObject({ status: 200 });
  await server.stop();
});

it('refuses nothing where the free space can’t be read', async () => {
  expect(await freeSpaceOf('/no/such/folder')).toBe(Infinity);
  expect(await freeSpaceOf('.')).toBeLessThan(Infinity);
});

it('starts while the database can’t be written, and serves what it can', async () => {
  const server = await startTestServer();
  const device = new TestDevice(server);
  await device.signIn();
  const db = server.openDatabase();
  const name = server.databaseUrl?.replace(/.*\//, '');
  await (
    name
      ? sql`alter database ${sql.id(name)} set default_transaction_read_only = on`
      : sql`create trigger "full" before insert on attempts
          begin select raise(abort, 'database or disk is full'); end`
  ).execute(db);
  if (!name) {
    await sql`create trigger "fullToo" before update on sessions
      begin select raise(abort, 'database or disk is full'); end`.execute(db);
  }
  await db.destroy();
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const restarted = await startTestServer({
    beside: server,
    now: () => Date.now() + 2 * HOUR,
  });
  expect(log.mock.calls.join()).toContain("The database can't be written: ");
  const same = Object.assign(new TestDevice(restarted), { token: device.token });
  expect(await same.user('getProfile')).toMatchObject({ code: 0 });
  log.mockClear();
  for (let n = 0; n < 3; n++) {
    expect((await same.post('/api/captcha/getImageCaptcha', '{"scene":"login"}')).status).toBe(500);
  }
  expect(log).toHaveBeenCalledOnce();
  await restarted.stop();
  await server.stop();
});
