/*
 * Runs the outbox of chat messages against a storage and a server held in memory. The first test
 * sends what is already stored under old keys, through a lost answer and a second try; the second
 * checks that a refused picture doesn't block the messages after it. Both share the module's
 * state, the device map and the list of arrivals, so the second starts from what the first has
 * left.
 */
import { expect, it, vi } from 'vitest';
import { setToken, setUserInfo } from '@/session/user';

/** The device's storage, as an earlier version has left it. */
const device = new Map<string, unknown>();
vi.mock('@/platform/network', () => ({ isOnline: () => true, onNetworkChange: () => () => {} }));
vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    keys: async () => [...device.keys()],
    get: async (key: string) => device.get(key),
    read: async (key: string) => ({ value: device.get(key) }),
    // Map.set returns the map, so this resolves to true, as for a successful write.
    update: async (key: string, change: (stored?: unknown) => unknown) =>
      Boolean(device.set(key, change(device.get(key)))),
    remove: async (key: string) => void device.delete(key),
    removeIf: async (key: string) => void device.delete(key),
  },
}));
vi.mock('@/i18n', () => ({ t: String, anyText: String }));
// The photo passes unchanged, so the uploaded file still reads as the text that the test put in.
vi.mock('@/platform/photo', () => ({ shrinkPhoto: async (photo: Blob) => photo }));

/** Everything that the server has received, and the action that finds no network. */
const arrived: object[] = [];
let lost = '';
let isDayFull = false;
/**
 * Answers as the server would: a Blob is an upload, a string is a call of an action. Null stands
 * for no answer and becomes status 0 below.
 */
async function serve(body: Blob | string) {
  if (body instanceof Blob) {
    if (isDayFull) return { result: { code: 429, reason: 'tooManyUploads' } };
    arrived.push({ file: await body.text() });
    return { fileID: 'its address' };
  }
  const { action, conversationId, content, images, clientTime } = JSON.parse(body);
  // Returns before anything is recorded, so a lost message doesn't appear among the arrivals.
  if (action === lost) return null;
  if (action === 'getOrCreateConversation') {
    return { result: { code: 0, data: { conversationId: 'own' } } };
  }
  arrived.push({ conversationId, content, images, clientTime });
  return { result: { code: 0, data: { messageId: 'm' } } };
}
vi.mock('@/platform/http', () => ({
  http: {
    async post(_url: string, sent: Blob | string) {
      const body = await serve(sent);
      return { status: body ? 200 : 0, body };
    },
  },
}));

it('sends the messages that an earlier version left, each to its conversation', async () => {
  setUserInfo({ _id: 'a1', id: 'anna' });
  setToken('token');
  // An empty conversation leaves two underscores in a row, as in unsentMessage_user_anna__1; the
  // part before the time is then read back as an empty id.
  const leave = (side: string, writer: string, conversation: string, time: number, more = {}) =>
    device.set(`unsentMessage_${side}_${writer}_${conversation}_${time}`, {
      message: { senderId: writer, senderType: side, content: `${time}`, clientTime: time },
      ...more,
    });
  leave('user', 'anna', '', 1, { picture: new Blob(['a picture']) });
  leave('user', 'anna', '', 2);
  leave('admin', 'anna', 'asked', 3);
  leave('user', 'somebody', '', 4);

  // Imported only now, so that the module first runs with the account and the stored messages in
  // place.
  const { ownMessages } = await import('./ownMessages');
  // Only the users' action is lost; the team's message goes out by adminSendMessage and isn't
  // affected. The picture is uploaded in this round, but its message fails.
  lost = 'sendMessage';
  await ownMessages.sendWaiting();
  lost = '';
  await ownMessages.sendWaiting();
  const message = (conversationId: string, clientTime: number, images: string[] = []) => ({
    ...{ conversationId, clientTime, images },
    content: `${clientTime}`,
  });
  // Conversations don't wait for each other.
  const inConversation = (id?: string) =>
    (arrived as Partial<ReturnType<typeof message>>[]).filter((one) => one.conversationId === id);
  // Uploads are recorded without a conversation. There is one although its message was tried
  // twice, because the address from the first round is used again.
  expect(inConversation()).toEqual([{ file: 'a picture' }]);
  expect(inConversation('own')).toEqual([message('own', 1, ['its address']), message('own', 2)]);
  expect(inConversation('asked')).toEqual([message('asked', 3)]);
  // No account on this device matches somebody, so that message stays stored, while those taken
  // over are removed.
  expect([...device.keys()]).toEqual(['unsentMessage_user_somebody__4']);
});

it('holds up no message behind a picture that may not be uploaded today', async () => {
  setUserInfo({ _id: 'a1', id: 'anna' });
  setToken('token');
  const { ownMessages } = await import('./ownMessages');
  const write = (clientTime: number, picture?: Blob) =>
    ownMessages.put({
      ...{ owner: 'a1', side: 'user', conversationId: '' },
      ...{ content: `${clientTime}`, clientTime, picture },
    });
  // From here each upload gets the refusal tooManyUploads, which send reports as final rather than
  // as a reason to wait.
  isDayFull = true;
  const picture = await write(11, new Blob(['a picture']));
  // Same owner and conversation as the picture, so it would have to wait if the refusal held up
  // the line.
  await write(12);
  await ownMessages.sendWaiting();
  expect(arrived.at(-1)).toMatchObject({ content: '12' });
  // The refused picture is kept with its reason, while message 12 has left the list.
  expect(ownMessages.letters.value).toEqual([picture]);
  expect(picture.refusal).toMatchObject({ reason: 'tooManyUploads' });
});
