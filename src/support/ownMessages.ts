import { createEventHook } from '@vueuse/core';
import { t } from '@/i18n';
import { sendFile } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { shrinkPhoto } from '@/platform/photo';
import { fateOf, type Fate } from '@/session/fate';
import { outbox } from '@/session/outbox';
import { savedAccounts } from '@/session/savedAccounts';
import { getUserInfo } from '@/session/user';
import type { ChatMessage, Side } from './messages';
import { callChatService, callerId, SIDES } from './service';

/** A message as it was written on this device. */
export interface OwnMessage {
  /** The account that has written it; no other one sends it. */
  owner: string;
  side: Side;
  /** The conversation, if one of the team writes. Users have only one, and leave this empty. */
  conversationId: string;
  content: string;
  picture?: Blob;
  /** When the message was written; by that the server recognises one that is sent again. */
  clientTime: number;
}

/** The message as the chat shows it until the server has it. */
export const asChatMessage = (message: OwnMessage): ChatMessage => ({
  _id: `temp-${message.clientTime}`,
  content: message.content,
  type: message.picture ? 'image' : 'text',
  images: [],
  senderType: message.side,
  senderId: message.owner,
  createTime: message.clientTime,
  clientTime: message.clientTime,
});

const arrival = createEventHook<{ conversationId: string; message: ChatMessage }>();
/** Calls a listener for each message that the server has taken, with its conversation. */
export const onArrival = arrival.on;

/** The conversations of the users of this device, by their accounts. */
const conversations = new Map<string, string>();
/** The server's addresses of pictures whose message hasn't arrived yet. */
const uploaded = new WeakMap<Blob, string>();

/** Sends the picture first, then the message that names it. */
async function send(message: OwnMessage, isMeant: () => Promise<boolean>): Promise<Fate> {
  const { owner, side, content, picture, clientTime } = message;
  if (picture && !uploaded.has(picture)) {
    const name = Math.random().toString(36).slice(2, 11).padEnd(9, '0');
    const upload = await sendFile(`chat/${Date.now()}-${name}.jpg`, await shrinkPhoto(picture));
    const { reason, values } = upload;
    // There may be no room until tomorrow, and all later messages would wait for the picture.
    if (reason === 'tooManyUploads') return { never: { reason, values } };
    if (!upload.address) return fateOf(upload, t('imageUploadFailed'));
    uploaded.set(picture, upload.address);
  }
  let conversationId = message.conversationId || conversations.get(owner);
  if (!conversationId) {
    const found = await callChatService(side, 'getOrCreateConversation', {});
    conversationId = found.data?.conversationId;
    if (!conversationId) return fateOf(found, t('getConversationFailed'));
  }
  if (!(await isMeant())) return { later: '' };
  if (side === 'user') conversations.set(owner, conversationId);

  const address = picture && uploaded.get(picture);
  const images = address ? [address] : [];
  const answer = await callChatService(side, SIDES[side].send, {
    conversationId,
    content,
    type: picture ? 'image' : 'text',
    images,
    clientTime,
  });
  if (answer.ok && answer.data?.messageId) {
    const arrived = { ...asChatMessage(message), _id: answer.data.messageId, images };
    void arrival.trigger({ conversationId: message.conversationId, message: arrived });
    return 'sent';
  }
  // The server deletes a picture that no message names after some days: upload it again.
  if (picture && answer.reason === 'uploadPathBad') uploaded.delete(picture);
  return fateOf(answer, t('sendFailed'));
}

/** Messages on their way to the server; those of a conversation keep their order. */
export const ownMessages = outbox<OwnMessage>({
  name: 'messages',
  keyOf: ({ conversationId, clientTime }) => `${conversationId}_${clientTime}`,
  ownerOf: ({ owner }) => owner,
  lineOf: ({ conversationId }) => conversationId,
  send,
  async leftBefore() {
    const keys = (await dataCache.keys()).filter((key) => key.startsWith('unsentMessage_'));
    const users = [getUserInfo(), ...savedAccounts.value.map(({ userInfo }) => userInfo)];
    const left = keys.map(async (key) => {
      const kept = await dataCache.get<{ message: ChatMessage; picture?: Blob }>(key);
      const owner = users.find((user) => callerId(user) === kept?.message.senderId)?._id;
      // The message stays until the app opens on a device that knows its writer's account.
      if (!kept || !owner) return [];
      const { senderType: side, content, clientTime } = kept.message;
      const conversationId = key.split('_').at(-2) ?? '';
      const message = { owner, side, conversationId, content, picture: kept.picture, clientTime };
      return [{ contents: [message], forget: () => dataCache.remove(key) }];
    });
    return (await Promise.all(left)).flat();
  },
});
