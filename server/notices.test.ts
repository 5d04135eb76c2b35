/*
 * Walks a signed-in device through the broadcast calls of a test server: first refused, then, once
 * its account is an administrator, adding, listing and deleting notices. The steps build on each
 * other, since each list shows what the earlier calls have left.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

let server: TestServer;
/**
 * A clock that moves on by a millisecond at each look, so no two times are equal.
 */
let time = Date.now();
beforeAll(async () => {
  server = await startTestServer({ now: () => ++time });
});
afterAll(() => server.stop());

it('only administrators write and delete the notices of the home screen', async () => {
  const device = new TestDevice(server);
  const { data: user } = await device.signIn();
  const ask = (action: string, data: object = {}) =>
    device.call('broadcastService', { action, ...data });
  // The blanks around the text are there to be cut off; the list below shows it without them.
  const notice = { content: ' 新词典 ', sort: 0, color: '#e74c3c' };
  const calls = { getAllMessages: {}, addMessage: notice, deleteMessage: { id: 'x' } };
  for (const [action, data] of Object.entries(calls)) {
    expect(await ask(action, data), action).toMatchObject({ code: 401 });
  }

  await server.makeAdministrator(user.id);
  for (const wrong of [{ content: ' \n' }, { content: '新'.repeat(201) }, { color: 'red;top:0' }]) {
    expect(await ask('addMessage', { ...notice, ...wrong })).toMatchObject({ code: 400 });
  }
  expect(await ask('addMessage', { ...notice, content: '置顶', sort: 1 })).toEqual({ code: 0 });
  // The second sending succeeds as well but adds nothing: the list below shows the notice once.
  for (const reason of ['new', 'sent again, since the answer was lost']) {
    expect(await ask('addMessage', notice), reason).toEqual({ code: 0 });
  }
  const shown = async () => (await ask('getMessages')).data;
  expect(await shown()).toEqual([
    { text: '置顶', color: '#e74c3c' },
    { text: '新词典', color: '#e74c3c' },
  ]);

  const [pinned] = (await ask('getAllMessages')).data;
  expect(pinned).toMatchObject({ content: '置顶', sort: 1, created_at: expect.any(Number) });
  expect(await ask('deleteMessage', { id: pinned._id })).toEqual({ code: 0 });
  expect(await ask('deleteMessage', { id: pinned._id })).toMatchObject({ code: 404 });
  expect(await shown()).toEqual([{ text: '新词典', color: '#e74c3c' }]);
});
