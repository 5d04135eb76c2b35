import { computed, shallowReactive } from 'vue';
import { t } from '@/i18n';
import { toast } from '@/runtime';
import { answerIn, say } from '@/session/fate';
import type { Letter } from '@/session/outbox';
import { accountId } from '@/session/user';
import type { ChatMessage, Side } from './messages';
import { asChatMessage, ownMessages, type OwnMessage } from './ownMessages';

/** Messages shown as being sent; kept here for users who leave the conversation and come back. */
const underWay = shallowReactive(new Set<OwnMessage>());

let lastClientTime = 0;
/** The time of a new message; no two messages have the same. */
const newClientTime = () => (lastClientTime = Math.max(Date.now(), lastClientTime + 1));

const PICTURE = '[图片]'; // eslint-disable-line no-restricted-syntax -- what is stored for a picture

function shown({ id, content, refusal }: Letter<OwnMessage>): ChatMessage {
  const sending = underWay.has(content);
  return {
    ...asChatMessage(content),
    _id: id,
    picture: content.picture,
    sending,
    isUnsent: !sending,
    refusal: refusal && say(refusal),
  };
}

/** Messages written in a conversation on this device, until the server has them. */
export function useOwnMessages(side: Side, conversationId: string) {
  const owner = accountId();
  const letters = computed(() =>
    ownMessages.letters.value.filter(({ content }) => content.conversationId === conversationId),
  );
  void ownMessages.ready();

  async function send(letter: Letter<OwnMessage>): Promise<void> {
    underWay.add(letter.content);
    const outcome = await ownMessages.send(letter);
    // A refused text stays, so that its writer can copy it.
    const isRefused = typeof outcome === 'object' && 'never' in outcome;
    if (isRefused && letter.content.picture) void ownMessages.drop(letter);
    underWay.delete(letter.content);
    // Without an answer, the message itself says that it goes later.
    const answer = answerIn(outcome);
    if (answer) void toast(answer);
  }

  async function keep(message: OwnMessage): Promise<void> {
    underWay.add(message);
    await send(await ownMessages.put(message));
  }

  /** Stores a message and sends it; false for a guest, who has to sign in first. */
  function write(content: string, picture?: Blob): boolean {
    if (owner) {
      void keep({ owner, side, conversationId, content, picture, clientTime: newClientTime() });
    } else void toast(t('pleaseLogin'));
    return Boolean(owner);
  }

  return {
    waiting: computed(() => letters.value.map(shown)),
    sendMessage: (text: string) => write(text),
    sendImage: (picture: Blob) => write(PICTURE, picture),
    sendAgain(message: ChatMessage): void {
      const letter = letters.value.find(({ id }) => id === message._id);
      if (letter) void send(letter);
    },
  };
}
