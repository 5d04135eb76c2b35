import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { connect, createServer, type AddressInfo } from 'node:net';
import { setTimeout } from 'node:timers/promises';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { alone, openDatabase, type Db } from './database';
import { newPhone, TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

let first: TestServer;
let second: TestServer;
beforeAll(async () => {
  first = await startTestServer();
  second = await startTestServer({ beside: first });
});
afterAll(async () => {
  await second.stop();
  await first.stop();
});

it('a sign-in, a chat and uploads go on at another server', async () => {
  const device = new TestDevice(first);
  const phone = newPhone();
  const code = await device.receiveCode(phone);
  device.server = second;
  expect(await device.verify(phone, code)).toMatchObject({ code: 200 });
  device.server = first;
  expect(await device.register(phone)).toMatchObject({ code: 0 });

  device.server = second;
  const chat = (action: string, data = {}) => device.call('customerService', { action, ...data });
  const { data } = await chat('getOrCreateConversation');
  const message = { ...data, type: 'text', content: 'here', clientTime: 1 };
  const sent = await chat('sendMessage', message);
  device.server = first;
  expect(await chat('sendMessage', message)).toEqual(sent);
  expect((await chat('getMessages', data)).data.messages).toHaveLength(1);

  const picture = await device.upload('chat/a.jpg', '\xff\xd8\xff a picture', 'image/jpeg');
  const there = picture.replace(first.url, second.url);
  expect((await fetch(there)).status).toBe(200);
  await device.user('logout');
  device.server = second;
  expect(await device.user('getProfile')).toMatchObject({ code: 401 });
});

it('two servers together let nobody pass a limit, however many calls come at once', async () => {
  const phone = newPhone();
  const asked = Array.from({ length: 12 }, async (_, place) => {
    const device = new TestDevice(place % 2 ? first : second);
    device.ip = '203.0.113.1';
    await device.solveCaptcha();
    return (await device.call('sendSmsCode', { phone })).code;
  });
  const answers = await Promise.all(asked);
  expect(answers.filter((code) => code === 200)).toHaveLength(1);
  expect(answers.filter((code) => code === 429)).toHaveLength(11);
});

it('tapping twice makes only one account', async () => {
  const device = new TestDevice(first);
  const phone = newPhone();
  await device.verify(phone, await device.receiveCode(phone));
  const taps = [first, second].map((server) => {
    device.server = server;
    return device.register(phone);
  });
  const answers = await Promise.all(taps);
  // The code works only once.
  expect(answers.map(({ code }) => code).sort()).toEqual([0, 400]);
  expect(await device.user('getProfile')).toMatchObject({ data: { tel: phone } });
});

it('a server that is killed loses nothing that it has acknowledged', async () => {
  const member = new TestDevice(first);
  const { data: user } = await member.signIn();
  const { dataDir, databaseUrl } = first;
  const env = {
    ...process.env,
    PORT: '0',
    TARMELO_DATA: dataDir,
    TARMELO_DATABASE_URL: databaseUrl,
  };
  const killed = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env });
  const [line] = await once(killed.stdout, 'data');
  const url = /http:\S+/.exec(String(line))?.[0] ?? '';
  member.server = { ...first, url };

  const acknowledged: string[] = [];
  const saving = Array.from({ length: 8 }, async (_, lane) => {
    for (let place = 0; ; place++) {
      const level = `node${lane + 1}-1-${place + 1}`;
      const progressData = { nushu: [level] };
      const saved = await member.call('saveLevelProgress', { user_id: user._id, progressData });
      if (saved.code !== 0) throw new Error(saved.message);
      acknowledged.push(`nushu:${level}`);
      if (acknowledged.length === 100) killed.kill('SIGKILL');
    }
  });
  await Promise.allSettled(saving);

  member.server = second;
  const { data } = await member.call('getUserLevelProgress', { user_id: user._id });
  expect(acknowledged.length).toBeGreaterThanOrEqual(100);
  expect(data.nushu).toEqual(expect.arrayContaining(acknowledged));
});

it('a server that freezes with a lock holds up others for seconds only', async () => {
  const frozen = first.openDatabase();
  const [calling, reading] = [new TestDevice(second), new TestDevice(second)];
  let wake = () => {};
  const held = alone(frozen, [`captcha ${calling.ip}`], async () => {
    await new Promise<void>((resolve) => (wake = resolve));
  });
  await expect.poll(() => wake.length).toBe(1);
  const waiting = Array.from({ length: 40 }, () => calling.captcha('getImageCaptcha'));
  const start = performance.now();
  expect(await reading.call('newsService', { action: 'getNews' })).toMatchObject({ code: 0 });
  expect(performance.now() - start).toBeLessThan(1000);
  for (const answer of await Promise.all(waiting)) expect(answer.captchaBase64).toBeTruthy();
  wake();
  await expect(held).rejects.toThrow();
  await frozen.destroy();
});

it('transactions that wait for each other in a circle run again', async () => {
  const db = first.openDatabase();
  const add = (trx: Db, word: string) =>
    trx
      .insertInto('sinicizations')
      .values({ word, part: '茶' })
      .onConflict((conflict) => conflict.doNothing())
      .execute();
  const adding = [
    ['tea', 'sea'],
    ['sea', 'tea'],
  ].map(([one, other]) =>
    alone(db, [`${one} first`], async (trx) => {
      await add(trx, one as string);
      await setTimeout(100);
      await add(trx, other as string);
    }),
  );
  await Promise.all(adding);
  await db.destroy();
});

it('a server that starts before its database waits for it', async () => {
  const { port, hostname } = new URL(first.databaseUrl as string);
  const road = createServer((from) => {
    const to = connect(Number(port), hostname);
    for (const end of [from, to]) end.on('error', () => {});
    from.pipe(to).pipe(from);
  });
  road.listen(0);
  const { port: there } = road.address() as AddressInfo;
  road.close();
  await once(road, 'close');
  const db = openDatabase(first.dataDir, first.databaseUrl?.replace(`:${port}/`, `:${there}/`));
  const found = db.selectFrom('users').select('_id').execute();
  await setTimeout(300);
  road.listen(there);
  expect(await found).toBeDefined();
  await db.destroy();
  road.close();
});
