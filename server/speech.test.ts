/*
 * Checks how texts become spoken clips: first through a test server whose speaker gives a few
 * bytes without any sound, then with the program on this machine, and last against a small HTTP
 * server in the place of a speech service. The tests on the test server share its stored clips and
 * the list `spoken`, so their order matters: the first one compares the whole list, and the one
 * about old clips changes the rows of those before it.
 */
import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { speakHere, speakThere } from './speech/speaker';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

let server: TestServer;
const spoken: string[] = [];

beforeAll(async () => {
  // Every look at the clock moves it on by a millisecond, so clips made one after the other differ
  // in age and one of them is the oldest.
  let time = Date.now();
  server = await startTestServer({
    now: () => ++time,
    async speaker(language, text) {
      if (['bo', 'ko'].includes(language)) return null;
      if (text === '坏') throw new Error('no answer');
      spoken.push(`${language} ${text}`);
      return Buffer.from(`RIFF of ${text}`);
    },
  });
});
afterAll(() => server.stop());

it('speaks a text once, and keeps the clip', async () => {
  const device = new TestDevice(server);
  const { code, audioUrl } = await device.call('yueyuTTS', { text: '你好' });
  expect(code).toBe(0);
  const clip = await fetch(audioUrl);
  expect([clip.headers.get('content-type'), await clip.text()]).toEqual([
    'audio/wav',
    'RIFF of 你好',
  ]);
  expect((await device.call('yueyuTTS', { text: '你好' })).audioUrl).toBe(audioUrl);
  expect((await device.call('hannomTTS', { text: '你好' })).audioUrl).not.toBe(audioUrl);
  expect(spoken).toEqual(['yue 你好', 'vi 你好']);
  // A killed server may have left a clip's row without its file.
  await rm(join(server.dataDir, 'files', new URL(audioUrl).pathname.slice('/api/files/'.length)));
  // The row alone isn't enough: the missing file is made again under its old address.
  expect((await device.call('yueyuTTS', { text: '你好' })).audioUrl).toBe(audioUrl);
  expect((await fetch(audioUrl)).status).toBe(200);
});

it.each([
  ['zangyuTTS', 'བོད', 404, 'noVoice'],
  ['yueyuTTS', '坏', 503, 'speechFailed'],
  ['yueyuTTS', ' \n', 400, 'badInput'],
  ['yueyuTTS', '好'.repeat(201), 400, 'badInput'],
])('%s of "%s" is refused', async (name, text, code, reason) => {
  expect(await new TestDevice(server).call(name, { text })).toMatchObject({ code, reason });
});

it('speaks a text that is to be translated, if its language has a voice', async () => {
  const say = (from: string, text: string) =>
    new TestDevice(server).call('translate', { text, from, to: 'zh-CHS', needAudio: true });
  const { code, data } = await say('vi', 'nước');
  expect([code, await (await fetch(data.audioUrl)).text()]).toEqual([0, 'RIFF of nước']);
  expect(await say('ko', '물')).toMatchObject({ code: 503, reason: 'noTranslator' });
});

it('removes the oldest clips when all together are too large', async () => {
  const device = new TestDevice(server);
  const speak = async (text: string): Promise<string> =>
    (await device.call('yueyuTTS', { text })).audioUrl;
  const [oldest, old] = [await speak('一'), await speak('二')];
  const db = server.openDatabase();
  // Without a condition this reaches the clips of the earlier tests too. The two clips from here
  // and the 11 bytes of the next one make 200,000,009 bytes, which is too many; without the
  // oldest, 100,000,010 may stay.
  await db.updateTable('files').set({ size: 99_999_999 }).execute();
  const statusOf = async (clip: string) => (await fetch(clip)).status;
  const clips = [oldest, old, await speak('三')];
  expect(await Promise.all(clips.map(statusOf))).toEqual([404, 200, 200]);

  // Clips from the future were made while the server's clock was ahead.
  await db
    .updateTable('files')
    .set({ size: 200_000_000, time: Date.now() + 86_400_000 })
    .execute();
  await db.destroy();
  // `speak` is awaited while the list is built, so `old` is fetched only after the new clip has
  // pushed it out.
  expect(await Promise.all([old, await speak('四')].map(statusOf))).toEqual([404, 200]);
  expect(await speak('一')).toBe(oldest);
  expect((await fetch(oldest)).status).toBe(200);
});

it('speaks Vietnamese on this machine, and no Tibetan', async () => {
  const clip = await speakHere('vi', 'xin chào');
  expect(clip?.subarray(0, 4).toString()).toBe('RIFF');
  expect(await speakHere('bo', 'བོད')).toBeNull();
  // These 5400 characters make more sound than the 16 MiB that `speakHere` accepts from its
  // program, which then fails instead of giving half a clip.
  const tooLong = speakHere('vi', '77777777 '.repeat(600)).then((clip) => clip?.length);
  await expect(tooLong).rejects.toThrow('maxBuffer');
});

it('speaks the last character as itself', async () => {
  // Before the full stop the character isn't the last one. The same length shows that the line
  // feed added in speak.mjs does as much for a character that stands alone.
  const [alone, followed] = await Promise.all([speakHere('yue', '早'), speakHere('yue', '早。')]);
  expect(alone?.length).toBe(followed?.length);
});

describe('a speech service', () => {
  // The path names the status to answer with. 201 counts as a success but brings no `RIFF`, so the
  // caller has to look into the clip itself.
  const service = createServer((request, response) => {
    const status = Number(request.url?.slice(1));
    response.writeHead(status).end(status === 200 ? 'RIFF' : '<html>');
  });
  beforeAll(() => once(service.listen(0, '127.0.0.1'), 'listening'));
  afterAll(() => void service.close());

  // The port is read at the time of the call, since there is none before `listen` is done.
  const ask = (path: string) =>
    speakThere(`http://127.0.0.1:${(service.address() as AddressInfo).port}/${path}`)('vi', 'a');

  it('lacks a voice only if it says so; other failures are errors', async () => {
    expect((await ask('200'))?.toString()).toBe('RIFF');
    expect(await ask('404')).toBeNull();
    await expect(ask('500')).rejects.toThrow('500');
    await expect(ask('201')).rejects.toThrow('without a sound');
  });
});
