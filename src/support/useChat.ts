import { promiseTimeout } from '@vueuse/core';
import { computed, onUnmounted, ref, shallowRef } from 'vue';
import { t } from '@/i18n';
import { callFunction, uploadFile, type CallResult } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { shrinkPhoto } from '@/platform/photo';
import { toast } from '@/runtime';
import { callerId } from './callerId';
import { GREETING, isPending, mergeMessages, type ChatMessage, type Side } from './messages';
import { usePolling } from './usePolling';

/** What the two sides of a conversation call, and how each names its caller. */
const SIDES = {
  user: {
    caller: 'userId',
    read: 'getMessages',
    send: 'sendMessage',
    mark: 'markMessagesAsRead',
  },
  admin: {
    caller: 'adminId',
    read: 'adminGetMessages',
    send: 'adminSendMessage',
    mark: 'adminMarkAsRead',
  },
} as const;

const PAGE_SIZE = 50;
const LIMIT = 10_000;
const POLL = 5000;
const PICTURE = '[图片]'; // eslint-disable-line no-restricted-syntax -- what is stored for a picture

async function callChatService<T>(data: object): Promise<CallResult<T>> {
  const late = promiseTimeout(LIMIT).then(() => ({
    ok: false,
    failed: true,
    code: -1,
    status: 0,
    timedOut: true,
    message: t('requestTimeout'),
  }));
  return Promise.race([callFunction<T>('customerService', data), late]);
}

/** A message lies on the device, with its picture, until the server has it. */
interface Kept {
  message: ChatMessage;
  picture?: Blob;
}

/** What is being sent goes on when the screen closes; each gives the id of what has arrived. */
const underWay = new Map<number, Promise<string | undefined>>();
/** One after the other, so that they arrive as they were written. */
let line: Promise<unknown> = Promise.resolve();

/** The pictures on their way, by their message's time. */
const pictures = new Map<number, Blob>();

let lastClientTime = 0;
/** Two messages never have the same. */
const newClientTime = () => (lastClientTime = Math.max(Date.now(), lastClientTime + 1));

export function useChat(side: Side, given = '') {
  const names = SIDES[side];
  const caller = callerId();
  const conversationId = ref(given);
  const messages = shallowRef<ChatMessage[]>([]);
  const hasMore = ref(true);
  const loadingMore = ref(false);
  const state = ref<'loading' | 'failed' | 'guest' | 'done'>('loading');

  const call = <T>(action: string, data: object = {}) =>
    callChatService<T>({
      action,
      [names.caller]: caller,
      conversationId: conversationId.value,
      ...data,
    });
  const kept = `unsentMessage_${side}_${caller}_${given}_`;
  /** The last one that the server has told of; one's own may have crossed another's. */
  let newest: string | undefined;
  const isNewest = ({ _id }: ChatMessage) => _id === newest;
  /** What has come since then, nobody has seen. */
  const markAsRead = () => void (newest && call(names.mark, { newest }));

  async function findUnsent() {
    const keys = (await dataCache.keys()).filter((key) => key.startsWith(kept));
    const found = await Promise.all(keys.map((key) => dataCache.get<Kept>(key)));
    const known = new Set(messages.value.map(({ clientTime }) => clientTime));
    const left = found.flatMap((one) => {
      if (!one) return [];
      const { message, picture } = one;
      if (known.has(message.clientTime)) {
        void dataCache.remove(kept + message.clientTime);
        return [];
      }
      if (picture) pictures.set(message.clientTime, picture);
      const images = picture ? [URL.createObjectURL(picture)] : message.images;
      const sending = underWay.has(message.clientTime);
      return [{ ...message, images, sending, isUnsent: !sending }];
    });
    messages.value = mergeMessages([...messages.value, ...left], []);
    for (const { clientTime } of left) void underWay.get(clientTime)?.then(settle(clientTime));
  }

  const loadPage = (page: number, more: object = {}) =>
    call<{ messages?: ChatMessage[]; hasMore?: boolean }>(names.read, {
      page,
      pageSize: PAGE_SIZE,
      ...more,
    });

  /** The newest messages; false when the server has nothing new. */
  async function loadNewest(): Promise<boolean> {
    const answer = await loadPage(1, { newest });
    if (!answer.ok) {
      if (messages.value.length === 0) state.value = 'failed';
      return false;
    }
    state.value = 'done';
    let arrived = answer.data?.messages;
    if (!arrived) return false;
    let hasOlder = answer.data?.hasMore ?? false;
    if (!newest) hasMore.value = hasOlder;
    // More may have come than a page holds.
    for (let page = 2; newest && hasOlder && !arrived.some(isNewest); page++) {
      const older = await loadPage(page);
      if (!older.ok) return false;
      arrived = mergeMessages(arrived, older.data?.messages ?? []);
      hasOlder = older.data?.hasMore ?? false;
    }
    newest = arrived.at(-1)?._id ?? newest;
    const pending = messages.value.filter(isPending);
    messages.value = mergeMessages(messages.value, arrived);
    // What was sent, though its answer was lost, needn't be sent again.
    for (const message of pending) {
      if (!messages.value.includes(message)) void dataCache.remove(kept + message.clientTime);
    }
    return arrived.length > 0;
  }

  const greeting = (): ChatMessage => {
    const now = Date.now();
    return {
      _id: GREETING,
      // eslint-disable-next-line no-restricted-syntax -- the key has such a name
      content: t('welcome感谢您的咨询Message'),
      type: 'text',
      images: [],
      senderType: 'admin',
      senderId: 'system',
      createTime: now,
      clientTime: now,
    };
  };

  /** Finds the user's conversation, or begins it. */
  async function initConversation(): Promise<boolean> {
    if (!caller) {
      state.value = 'guest';
      void toast(t('pleaseLogin'));
      return false;
    }
    if (side === 'user') {
      const answer = await call<{ conversationId: string; isNew: boolean }>(
        'getOrCreateConversation',
      );
      if (!answer.ok || !answer.data) {
        state.value = 'failed';
        void toast(answer.message || t(answer.failed ? 'loadFailed' : 'getConversationFailed'));
        return false;
      }
      conversationId.value = answer.data.conversationId;
      if (answer.data.isNew) messages.value = [greeting(), ...messages.value];
    }
    return Boolean(conversationId.value);
  }

  let opening: Promise<boolean> | undefined;
  /** Whoever needs the conversation first opens it; after a failure the next one tries again. */
  const open = (): Promise<boolean> =>
    (opening ??= initConversation().then((isOpen) => {
      if (!isOpen) opening = undefined;
      return isOpen;
    }));

  async function start() {
    state.value = 'loading';
    if ((await open()) && (await loadNewest())) markAsRead();
  }

  async function pollNewMessages() {
    if (!opening) return start();
    if (!(await opening)) return;
    const known = new Set(messages.value.map(({ _id }) => _id));
    if (!(await loadNewest())) return;
    const isNew = (one: ChatMessage) => !isPending(one) && !known.has(one._id);
    if (messages.value.some((one) => isNew(one) && one.senderType !== side)) markAsRead();
  }
  if (caller) usePolling(pollNewMessages, POLL);

  /** The page before the oldest one held. */
  async function loadOlder(): Promise<void> {
    if (loadingMore.value || !hasMore.value || messages.value.length === 0) return;
    loadingMore.value = true;
    const held = messages.value.filter((one) => !isPending(one)).length;
    const page = Math.floor(held / PAGE_SIZE) + 1;
    const answer = await loadPage(page);
    if (answer.ok) {
      messages.value = mergeMessages(messages.value, answer.data?.messages ?? []);
      hasMore.value = answer.data?.hasMore ?? false;
    }
    loadingMore.value = false;
  }

  function change(clientTime: number, changes: Partial<ChatMessage>) {
    messages.value = messages.value.map((one) =>
      isPending(one) && one.clientTime === clientTime ? { ...one, ...changes } : one,
    );
  }

  /** The picture's address on the server; it isn't uploaded twice. */
  async function upload({ clientTime, images }: ChatMessage): Promise<string[] | undefined> {
    const picture = pictures.get(clientTime);
    if (!picture) return images;
    const name = Math.random().toString(36).slice(2, 11).padEnd(9, '0');
    const path = `chat/${Date.now()}-${name}.jpg`;
    const address = await uploadFile(path, await shrinkPhoto(picture));
    if (!address) return undefined;
    pictures.delete(clientTime);
    return [address];
  }

  const settle = (clientTime: number) => (_id?: string) =>
    change(clientTime, { ...(_id && { _id }), sending: false, isUnsent: !_id });

  /** Also again, when it didn't arrive: the server keeps it once. */
  async function send(message: ChatMessage): Promise<void> {
    const { clientTime } = message;
    if (underWay.has(clientTime)) return;
    change(clientTime, { sending: true, isUnsent: false });
    const sending = line.then(() => deliver(message));
    line = sending;
    underWay.set(clientTime, sending);
    const id = await sending;
    underWay.delete(clientTime);
    settle(clientTime)(id);
  }

  async function deliver(message: ChatMessage): Promise<string | undefined> {
    const { clientTime, content, type } = message;
    const fail = (text: string) => void toast(text);
    if (!(await open())) return fail(t('sendFailed'));
    const images = type === 'image' ? await upload(message) : undefined;
    if (type === 'image' && !images) return fail(t('imageUploadFailed'));
    if (images) change(clientTime, { images });
    const data = { content, type, images, clientTime };
    const answer = await call<{ messageId: string }>(names.send, data);
    if (!answer.ok || !answer.data) return fail(answer.message || t('sendFailed'));
    void dataCache.remove(kept + clientTime);
    return answer.data.messageId;
  }

  function add(content: string, picture?: Blob): boolean {
    if (!caller) {
      void toast(t('pleaseLogin'));
      return false;
    }
    const clientTime = newClientTime();
    const message: ChatMessage = {
      _id: `temp-${clientTime}`,
      content,
      type: picture ? 'image' : 'text',
      images: picture ? [URL.createObjectURL(picture)] : [],
      senderType: side,
      senderId: caller,
      createTime: clientTime,
      clientTime,
      sending: true,
    };
    if (picture) pictures.set(clientTime, picture);
    void dataCache.set(kept + clientTime, { message, picture } satisfies Kept);
    messages.value = [...messages.value, message];
    void send(message);
    return true;
  }

  onUnmounted(() => {
    if (side === 'admin') markAsRead();
  });

  void findUnsent();
  void start();

  return {
    messages: computed(() => messages.value),
    state,
    loadingMore,
    start,
    loadOlder,
    sendMessage: (text: string) => add(text),
    sendImage: (picture: Blob) => add(PICTURE, picture),
    sendAgain: send,
  };
}
