/*
 * Tests that long calls get the same answers as short ones, without holding up other guests or
 * filling the memory. A call is long by its size in bytes, so the tests fill or pad their bodies
 * to get past 64 KB.
 */
import { once } from 'node:events';
import { request } from 'node:http';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { TestDevice } from '../testDevice';
import { startTestServer, type TestServer } from '../testing';

const PATH = '/api/call/hanziToXiaoerjing';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.stop());

it('holds up nobody else with a long call', async () => {
  const [guest, other] = [new TestDevice(server), new TestDevice(server)];
  // Each entry adds one brace and one comma, about 90,000 signs in all, which stays below the
  // thread's limit of 100,000 values.
  const words = Array.from({ length: 45_000 }, (_, n) => [n, { 汉化: '' }]);
  let isAnswered = false;
  const answer = guest
    .call('updateWordMapping', { action: 'updateMapping', wordData: Object.fromEntries(words) })
    .finally(() => (isAnswered = true));
  let served = 0;
  for (; !isAnswered; served++) await other.call('translate');
  expect(await answer).toEqual({ code: 0 });
  // Some would be served in any case, while the long call is still arriving.
  expect(served).toBeGreaterThan(50);
});

it('refuses a call whose data would take far more memory than its text', async () => {
  // Three bytes for each object make about 11.7 MB of text, but 3.9 million objects once parsed.
  const ballast = '{},'.repeat(3_900_000);
  const answer = await new TestDevice(server).post(PATH, `{"ballast":[${ballast}{}]}`);
  expect(answer.status).toBe(400);
});

it('lets few long calls of one guest wait in memory, and others send theirs', async () => {
  const [guest, other] = [new TestDevice(server), new TestDevice(server)];
  // The announced length counts before any body arrives. Two calls of 12,000,000 bytes fill one
  // network's 24,000,000 exactly, so the next long one is refused.
  const headers = {
    ...guest.headers,
    'content-type': 'application/json',
    'content-length': 12_000_000,
    expect: '100-continue',
  };
  const unfinished = [1, 2].map(() =>
    request(server.url + PATH, { method: 'POST', headers }).on('error', () => {}),
  );
  await Promise.all(unfinished.map((call) => once(call, 'continue')));
  // The sign takes three bytes in UTF-8, so the text has 90,000, more than the 65,536 of a short
  // call.
  const sendLong = async (device: TestDevice) =>
    (await device.post(PATH, `{"action":"convert","text":"${'一'.repeat(30_000)}"}`)).status;
  expect(await sendLong(guest)).toBe(429);
  expect(await sendLong(other)).toBe(200);
  unfinished.forEach((call) => call.destroy());
  // The server frees the room when it notices the closed connections, which may take a moment.
  await expect.poll(() => sendLong(guest)).toBe(200);
});

it('answers a long call as it does a short one', async () => {
  const device = new TestDevice(server);
  const blanks = ' '.repeat(100_000);
  for (const call of ['{"action":"none"}', '{"action":', '[]', '{"action":"convert","text":1}']) {
    const [short, long] = [await device.post(PATH, call), await device.post(PATH, call + blanks)];
    expect([long.status, await long.json()], call).toEqual([short.status, await short.json()]);
  }
});
