import { afterAll, beforeAll, expect, it } from 'vitest';
import { inTurn, speakHere } from './speech/speaker';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

let server: TestServer;
const spoken: string[] = [];

beforeAll(async () => {
  server = await startTestServer({
    async speaker(language, text) {
      if (language === 'bo') return null;
      if (text === '坏') throw new Error('no answer');
      spoken.push(`${language} ${text}`);
      return Buffer.from(`RIFF of ${text}`);
    },
  });
});
afterAll(() => server.stop());

it('keeps what was spoken once', async () => {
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
});

it.each([
  ['zangyuTTS', 'བོད', 404, 'noVoice'],
  ['yueyuTTS', '坏', 503, 'speechFailed'],
  ['yueyuTTS', '', 400, 'badInput'],
  ['yueyuTTS', '好'.repeat(1001), 400, 'badInput'],
])('%s of "%s" is refused', async (name, text, code, reason) => {
  expect(await new TestDevice(server).call(name, { text })).toMatchObject({ code, reason });
});

it('speaks Vietnamese on this machine, and no Tibetan', async () => {
  const clip = await speakHere('vi', 'xin chào');
  expect(clip?.subarray(0, 4).toString()).toBe('RIFF');
  expect(await speakHere('bo', 'བོད')).toBeNull();
}, 20_000);

it('speaks the last character as itself', async () => {
  const [alone, followed] = await Promise.all([speakHere('yue', '早'), speakHere('yue', '早。')]);
  expect(alone?.length).toBe(followed?.length);
}, 20_000);

it('lets two texts be spoken at a time', async () => {
  let atOnce = 0;
  let most = 0;
  const speak = inTurn(async () => {
    most = Math.max(most, ++atOnce);
    await new Promise((go) => setTimeout(go, 5));
    atOnce--;
    return null;
  });
  await Promise.all(Array.from({ length: 6 }, () => speak('vi', 'a')));
  expect([most, atOnce]).toEqual([2, 0]);
});
