import { callFunction, type CallResult } from '@/platform/cloud';
import { getUserInfo, type UserRecord } from '@/session/user';
import type { Side } from './messages';

/** The server's actions for each side of a conversation, and the field that names the caller. */
export const SIDES = {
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

/** The name under which a user, or one of the team, takes part in conversations. */
export const callerId = (user: UserRecord | null = getUserInfo()): string | undefined =>
  user?.userId || user?.id || user?._id;

export const callChatService = <T>(
  side: Side,
  action: string,
  data: object = {},
): Promise<CallResult<T>> =>
  callFunction<T>('customerService', { action, [SIDES[side].caller]: callerId(), ...data });

/** A user's own conversation. It begins when he first asks for it: then `isNew` is true. */
export interface OwnConversation {
  conversationId: string;
  isNew: boolean;
}
