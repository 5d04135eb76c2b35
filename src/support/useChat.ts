import { promiseTimeout } from '@vueuse/core';
import { computed, onUnmounted, reactive, ref, shallowRef } from 'vue';
import { t } from '@/i18n';
import { unanswered, type CallResult } from '@/platform/cloud';
import { toast } from '@/runtime';
import { accountId } from '@/session/user';
import { GREETING, mergeMessages, type ChatMessage, type Side } from './messages';
import { onArrival } from './ownMessages';
import { callChatService, SIDES } from './service';
import { useOwnMessages } from './useOwnMessages';
import { usePolling } from './usePolling';

const PAGE_SIZE = 50;
const LIMIT = 10_000;
const POLL = 5000;

async function inTime<T>(answer: Promise<CallResult<T>>): Promise<CallResult<T>> {
  const late = promiseTimeout(LIMIT).then(() =>
    unanswered<T>({ timedOut: true, message: t('requestTimeout') }),
  );
  return Promise.race([answer, late]);
}

/** A conversation: the messages that the server has, then those that still wait on this device. */
export function useChat(side: Side, given = '') {
  const { read, mark } = SIDES[side];
  const account = accountId();
  const isGuest = !account;
  const conversationId = ref(given);
  const stored = shallowRef<ChatMessage[]>([]);
  const { waiting, ...writing } = useOwnMessages(side, given);
  const hasMore = ref(true);
  const loadingMore = ref(false);
  const state = ref<'loading' | 'failed' | 'guest' | 'done'>(isGuest ? 'guest' : 'loading');

  /**
   * The last message loaded from the server. One sent from here doesn't count: another may have
   * come just before it.
   */
  let newest: string | undefined;
  const isNewest = ({ _id }: ChatMessage) => _id === newest;
  /** Marks messages as read up to the newest one loaded: later ones weren't seen yet. */
  const markAsRead = () =>
    void (newest && callChatService(side, mark, { conversationId: conversationId.value, newest }));

  const loadPage = (page: number, known?: string) =>
    inTime(
      callChatService(side, read, {
        conversationId: conversationId.value,
        page,
        pageSize: PAGE_SIZE,
        newest: known,
      }),
    );

  /** Loads the newest messages; false when the server has nothing new. */
  async function loadNewest(): Promise<boolean> {
    const answer = await loadPage(1, newest);
    if (!answer.ok) {
      if (stored.value.length === 0) state.value = 'failed';
      return false;
    }
    state.value = 'done';
    let arrived: readonly ChatMessage[] | undefined = answer.data?.messages;
    if (!arrived) return false;
    let hasOlder = answer.data?.hasMore ?? false;
    if (!newest) hasMore.value = hasOlder;
    // More new messages may have come than a page holds: load pages until a known message.
    for (let page = 2; newest && hasOlder && !arrived.some(isNewest); page++) {
      const older = await loadPage(page);
      if (!older.ok) return false;
      arrived = mergeMessages(arrived, older.data?.messages ?? []);
      hasOlder = older.data?.hasMore ?? false;
    }
    newest = arrived.at(-1)?._id ?? newest;
    stored.value = mergeMessages(stored.value, arrived);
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
  async function open(): Promise<boolean> {
    if (conversationId.value) return true;
    const answer = await inTime(callChatService(side, 'getOrCreateConversation', {}));
    if (answer.ok && answer.data?.conversationId) {
      conversationId.value = answer.data.conversationId;
      if (answer.data.isNew) stored.value = [greeting(), ...stored.value];
      return true;
    }
    // Only the first failure shows a message, as each poll tries again.
    if (state.value === 'loading') {
      void toast(answer.message || t(answer.failed ? 'loadFailed' : 'getConversationFailed'));
    }
    state.value = 'failed';
    return false;
  }

  async function start() {
    if (isGuest) return;
    state.value = 'loading';
    if ((await open()) && (await loadNewest())) markAsRead();
  }

  async function pollNewMessages() {
    if (!(await open())) return;
    const known = new Set(stored.value.map(({ _id }) => _id));
    if (!(await loadNewest())) return;
    if (stored.value.some((one) => !known.has(one._id) && one.senderType !== side)) markAsRead();
  }
  if (!isGuest) usePolling(pollNewMessages, POLL);

  /** Loads the page of messages before the oldest one here. */
  async function loadOlder(): Promise<void> {
    if (loadingMore.value || !hasMore.value || stored.value.length === 0) return;
    loadingMore.value = true;
    const page = Math.floor(stored.value.length / PAGE_SIZE) + 1;
    const answer = await loadPage(page);
    if (answer.ok) {
      stored.value = mergeMessages(stored.value, answer.data?.messages ?? []);
      hasMore.value = answer.data?.hasMore ?? false;
    }
    loadingMore.value = false;
  }

  onArrival(({ conversationId, message }) => {
    // Another account of this device may have written it: all users' messages name no conversation.
    if (message.senderId !== account || conversationId !== given) return;
    if (stored.value.some(({ _id }) => _id === message._id)) return;
    // This device's clock may be behind the server's: the new message still comes last.
    const last = stored.value.at(-1)?.createTime ?? 0;
    const createTime = Math.max(message.createTime, last + 1);
    stored.value = [...stored.value, { ...message, createTime }];
  });

  onUnmounted(() => {
    if (side === 'admin') markAsRead();
  });

  void start();

  return reactive({
    messages: computed(() => mergeMessages(waiting.value, stored.value)),
    state,
    loadingMore,
    start,
    loadOlder,
    ...writing,
  });
}
