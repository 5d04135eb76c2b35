import { afterAll, beforeAll, expect, it } from 'vitest';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

let server: TestServer;
const time = Date.now();
let admin: TestDevice;
let anna: TestDevice;
let bo: TestDevice;
let conversationId: string;

const chat = (device: TestDevice, action: string, data: object = {}) =>
  device.call('customerService', { action, conversationId, ...data });
const text = (content: string, clientTime: number) => ({ content, type: 'text', clientTime });
const contents = async (device: TestDevice, action: string, data: object = {}) =>
  (await chat(device, action, data)).data.messages.map((one: { content: string }) => one.content);

beforeAll(async () => {
  // A clock that stands still: the order of messages can't rest on it.
  server = await startTestServer({ now: () => time });
  [admin, anna, bo] = [new TestDevice(server), new TestDevice(server), new TestDevice(server)];
  const { data } = await admin.signIn('13700000001');
  await server.makeAdministrator(data.id);
  await anna.signIn('13700000002');
  await bo.signIn('13700000003');
  const opened = await anna.call('customerService', { action: 'getOrCreateConversation' });
  expect(opened.data.isNew).toBe(true);
  conversationId = opened.data.conversationId;
});
afterAll(() => server.stop());

it('a user asks and the team answers, each message stored once', async () => {
  const first = await chat(anna, 'sendMessage', text('a', 1));
  expect(await chat(anna, 'sendMessage', text('a', 1))).toEqual(first);
  await chat(anna, 'sendMessage', text('b', 2));
  expect((await chat(admin, 'adminGetConversations', { keyword: '' })).data.conversations).toEqual([
    expect.objectContaining({ _id: conversationId, unreadCount: 2, lastMessage: 'b' }),
  ]);
  await chat(admin, 'adminMarkAsRead');
  const answer = await chat(admin, 'adminSendMessage', text('c', 1));
  expect(await contents(anna, 'getMessages')).toEqual(['a', 'b', 'c']);
  expect(await contents(anna, 'getMessages', { page: 2, pageSize: 2 })).toEqual(['a']);
  expect(await contents(admin, 'adminGetMessages')).toEqual(['a', 'b', 'c']);
  expect((await chat(admin, 'getStatistics')).data).toEqual({
    totalConversations: 1,
    activeConversations: 1,
    todayNew: 1,
    unreadCount: 0,
  });
  const newest = answer.data.messageId;
  expect((await chat(anna, 'getMessages', { newest })).data).toEqual({});
  const again = await anna.call('customerService', { action: 'getOrCreateConversation' });
  expect(again.data).toEqual({ conversationId, isNew: false });
});

it('a picture is one of the sender’s own', async () => {
  const image = await anna.upload('chat/a.jpg', '\xff\xd8\xff a picture', 'image/jpeg');
  const picture = { content: '[图片]', type: 'image', images: [image], clientTime: 9 };
  expect(await chat(admin, 'adminSendMessage', picture)).toMatchObject({ code: 400 });
  expect(await chat(anna, 'sendMessage', { ...picture, images: [] })).toMatchObject({ code: 400 });
  expect(await chat(anna, 'sendMessage', picture)).toMatchObject({ code: 0 });
  const { messages } = (await chat(admin, 'adminGetMessages')).data;
  expect(messages.at(-1)).toMatchObject({ type: 'image', images: [image] });
});

it.each([
  ['getMessages', 404],
  ['sendMessage', 404],
  ['markMessagesAsRead', 404],
  ['adminGetConversations', 401],
  ['getStatistics', 401],
  ['adminGetMessages', 401],
  ['adminSendMessage', 401],
  ['adminMarkAsRead', 401],
])('%s shows another user nothing', async (action, code) => {
  expect(await chat(bo, action, text('x', 5))).toMatchObject({ code });
});
