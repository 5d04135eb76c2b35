/*
 * Tests the customer service chat through a running server, with a user, an administrator and an
 * outsider. All tests share that server, its clock and Anna's conversation, and they run in order:
 * the second one expects the messages that the first has left, so moving or skipping a test can
 * break those after it. Where a test needs many rows, it writes them straight into the database.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';
import { DAY } from './time';

let server: TestServer;
/**
 * The server reads this variable at each call, so a test moves the server's clock by assigning to
 * it, and has to put it back for the tests that follow.
 */
let time = Date.now();
let admin: TestDevice;
let anna: TestDevice;
let bo: TestDevice;
let conversationId: string;

/**
 * The data is spread last, so a conversationId in it replaces Anna's; the tests with other users'
 * conversations rely on this.
 */
const chat = (device: TestDevice, action: string, data: object = {}) =>
  device.call('customerService', { action, conversationId, ...data });
const text = (content: string, clientTime: number) => ({ content, type: 'text', clientTime });
const contents = async (device: TestDevice, action: string, data: object = {}) =>
  (await chat(device, action, data)).data.messages.map((one: { content: string }) => one.content);

beforeAll(async () => {
  // The clock stands still, so that the order of messages can't come from it.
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
  // Sending the same content with the same clientTime again gives the first answer and stores
  // nothing, which is why the unread count below is 2 and not 3.
  expect(await chat(anna, 'sendMessage', text('a', 1))).toEqual(first);
  expect(await chat(anna, 'sendMessage', text('b', 1e308))).toMatchObject({ code: 400 });
  await chat(anna, 'sendMessage', text('b', 2));
  expect((await chat(admin, 'adminGetConversations', { keyword: '' })).data.conversations).toEqual([
    expect.objectContaining({ _id: conversationId, unreadCount: 2, lastMessage: 'b' }),
  ]);
  await chat(admin, 'adminMarkAsRead');
  // This has the clientTime of Anna's 'a', yet it must be stored as a message of its own.
  const answer = await chat(admin, 'adminSendMessage', text('c', 1));
  expect(await contents(anna, 'getMessages')).toEqual(['a', 'b', 'c']);
  // Pages count back from the newest message: with two to a page, 'b' and 'c' fill the first and
  // 'a' is left for the second.
  expect(await contents(anna, 'getMessages', { page: 2, pageSize: 2 })).toEqual(['a']);
  expect(await contents(admin, 'adminGetMessages')).toEqual(['a', 'b', 'c']);
  // The clock stands still, yet the three stored messages have moved lastTime on by three
  // milliseconds. That step keeps messages of the same moment in order.
  expect((await chat(admin, 'getStatistics')).data).toEqual({
    totalConversations: 1,
    activeConversations: 1,
    todayNew: 1,
    unreadCount: 0,
    lastTime: time + 3,
  });
  const newest = answer.data.messageId;
  // A caller who names the newest message it already has gets no messages back while nothing has
  // changed.
  expect((await chat(anna, 'getMessages', { newest })).data).toEqual({});
  const again = await anna.call('customerService', { action: 'getOrCreateConversation' });
  expect(again.data).toEqual({ conversationId, isNew: false });
});

it('dates no message by a clock that was ahead, and keeps their order', async () => {
  const phoneTime = time;
  // The server's clock runs 60 days ahead while 'd' and 'e' arrive with the phone's earlier times,
  // and is right again when the team sends 'f'. Since 'f' has to come after them, dating them by
  // the wrong clock would push 'f' 60 days ahead too, or break the order. The last check therefore
  // allows 'f' less than a day from the true time.
  time += 60 * DAY;
  await chat(anna, 'sendMessage', text('d', phoneTime));
  await chat(anna, 'sendMessage', text('e', phoneTime + 1));
  time -= 60 * DAY;
  const { messageId } = (await chat(admin, 'adminSendMessage', text('f', time))).data;
  const { messages } = (await chat(anna, 'getMessages')).data;
  expect(messages.at(-1)._id).toBe(messageId);
  expect(messages.map((one: { content: string }) => one.content).join('')).toBe('abcdef');
  expect(messages.at(-1).createTime - time).toBeLessThan(DAY);
});

it('a message takes only a picture that its sender has uploaded', async () => {
  const image = await anna.upload('chat/a.jpg', '\xff\xd8\xff a picture', 'image/jpeg');
  const picture = { content: '[图片]', type: 'image', images: [image], clientTime: 9 };
  // Anna uploaded the picture, so even an administrator can't send it as their own. An image
  // message without a picture is refused as well.
  expect(await chat(admin, 'adminSendMessage', picture)).toMatchObject({ code: 400 });
  expect(await chat(anna, 'sendMessage', { ...picture, images: [] })).toMatchObject({ code: 400 });
  expect(await chat(anna, 'sendMessage', picture)).toMatchObject({ code: 0 });
  const { messages } = (await chat(admin, 'adminGetMessages')).data;
  expect(messages.at(-1)).toMatchObject({ type: 'image', images: [image] });
});

it('pictures that the team has sent or chosen for users outlive the account of their uploader', async () => {
  const helper = new TestDevice(server);
  const { data } = await helper.signIn();
  await server.makeAdministrator(data.id);
  const upload = (content: string) =>
    helper.upload('chat/a.jpg', `\xff\xd8\xff ${content}`, 'image/jpeg');
  const [image, unsent] = [await upload('sent'), await upload('not sent')];
  const picture = { content: '[图片]', type: 'image', images: [image], clientTime: 1 };
  expect(await chat(helper, 'adminSendMessage', picture)).toMatchObject({ code: 0 });
  const avatar = await helper.upload('avatars/a.jpg', '\xff\xd8\xff chosen', 'image/jpeg');
  const { _id: userId } = (await anna.user('getUserInfo')).data;
  await helper.user('updateUserByAdmin', { userId, userData: { avatar } });
  // Deleting the helper must keep the avatar given to Anna and the picture sent to her, while the
  // picture that was never sent goes with the account. The sent message stays too, with an empty
  // senderId.
  expect(await admin.user('deleteUser', { userId: data._id })).toMatchObject({ code: 0 });
  expect((await fetch(avatar)).status).toBe(200);
  const { messages } = (await chat(anna, 'getMessages')).data;
  expect(messages.at(-1)).toMatchObject({ images: [image], senderId: '' });
  expect([(await fetch(image)).status, (await fetch(unsent)).status]).toEqual([200, 404]);
});

// Bo is signed in but is neither the owner nor an administrator. The users' actions answer 404, as
// if there were no such conversation, and the team's actions answer 401.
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

it('marks messages as read that were shown, and not those that came after them', async () => {
  const { messageId: newest } = (await chat(anna, 'sendMessage', text('d', 20))).data;
  await chat(anna, 'sendMessage', text('e', 21));
  const unread = [];
  // The last mark comes late, and makes nothing unread again.
  for (const mark of [{ newest }, {}, { newest }]) {
    await chat(admin, 'adminMarkAsRead', mark);
    unread.push((await chat(admin, 'getStatistics')).data.unreadCount);
  }
  expect(unread).toEqual([1, 0, 0]);
});

it('lists every unread question first, however many users open a chat after it', async () => {
  // Old questions, answered ones, and conversations without a message.
  const rows = Array.from({ length: 260 }, (_, place) => ({
    _id: `visitor${place}`,
    unreadCount: place < 120 ? 1 : 0,
    lastSenderType: place < 130 ? ('user' as const) : null,
  }));
  const db = server.openDatabase();
  const users = rows.map(({ _id }) => ({ _id, publicId: _id, registerTime: 1, updateTime: 1 }));
  await db.insertInto('users').values(users).execute();
  const visits = rows.map((row, place) => ({
    ...row,
    user: row._id,
    createTime: 1,
    lastTime: place,
  }));
  await db.insertInto('conversations').values(visits).execute();
  await db.destroy();

  const search = async (data: object = {}) => {
    // The capitals check that the search ignores case, and the keyword keeps the conversations of
    // the other tests out of the result.
    const query = { keyword: 'VISITOR', ...data };
    const { conversations, hasMore } = (await chat(admin, 'adminGetConversations', query)).data;
    return { ids: conversations.map((one: { _id: string }) => one._id), hasMore };
  };
  const down = (from: number, to: number) =>
    Array.from({ length: from - to + 1 }, (_, place) => `visitor${from - place}`);
  // Three groups, each with its latest first: 120 unread, then 10 whose last message is the user's
  // but has been read, then 130 without a message.
  const inOrder = [...down(119, 0), ...down(129, 120), ...down(259, 130)];
  // Without a page size the answer stops at 200 of the 260: both groups of questions and 70 of the
  // empty conversations. In pages of 100 the third holds the last 60, so hasMore is false there.
  expect(await search()).toEqual({ ids: inOrder.slice(0, 200), hasMore: true });
  const pages = [1, 2, 3].map((page) => search({ page, pageSize: 100 }));
  const found = await Promise.all(pages);
  expect(found.flatMap(({ ids }) => ids)).toEqual(inOrder);
  expect(found.at(-1)?.hasMore).toBe(false);
});

it('stores different messages of the same moment, each of them once', async () => {
  const cleo = new TestDevice(server);
  await cleo.signIn('13700000004');
  const { data } = await cleo.call('customerService', { action: 'getOrCreateConversation' });
  const own = { conversationId: data.conversationId };
  const picture = (content: string) =>
    cleo.upload('chat/a.jpg', `\xff\xd8\xff ${content}`, 'image/jpeg');
  const send = async (content: string, image?: string) => {
    const more = image ? { type: 'image', images: [await picture(image)] } : {};
    const message = { ...text(content, 7), ...more, ...own };
    return (await chat(cleo, 'sendMessage', message)).data.messageId;
  };
  // All five have the same clientTime and are sent at once. The texts differ in content, but the
  // two pictures share their text and differ only in the image.
  const sendAll = () =>
    Promise.all([
      send('a'),
      send('b'),
      send('c'),
      send('[图片]', 'one'),
      send('[图片]', 'another'),
    ]);
  const ids = await sendAll();
  // The second round uploads the pictures again, and the messages must still be recognised as the
  // ones already stored.
  expect(await sendAll()).toEqual(ids);
  const { messages } = (await chat(cleo, 'getMessages', own)).data;
  // Sorted, because messages sent at once may be stored in any order.
  expect(messages.map((one: { _id: string }) => one._id).sort()).toEqual([...ids].sort());
});

it('limits a user’s messages in a day', async () => {
  const { data } = await bo.call('customerService', { action: 'getOrCreateConversation' });
  const send = async (clientTime: number) => {
    const message = { ...text('x', clientTime), conversationId: data.conversationId };
    return (await chat(bo, 'sendMessage', message)).code;
  };
  expect(await send(1)).toBe(0);
  const db = server.openDatabase();
  const counted = db.selectFrom('attempts').select(['key', 'time']).where('key', 'like', 'chat %');
  const last = await counted.orderBy('id', 'desc').executeTakeFirstOrThrow();
  // Copies the attempt that Bo's message has just left, instead of sending hundreds more. With 1
  // sent and 998 copied there are 999, so the next message is the 1000th and passes, and the one
  // after it gets 429.
  await db.insertInto('attempts').values(Array(998).fill(last)).execute();
  await db.destroy();
  expect([await send(2), await send(3)]).toEqual([0, 429]);
});
