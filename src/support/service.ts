import { callFunction, type CallResult } from '@/platform/cloud';
import { getUserInfo, type UserRecord } from '@/session/user';
import type { Side } from './messages';

/** What the two sides of a conversation call, and how each names its caller. */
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

/** What tells a user's conversation, which begins when he first asks for it. */
export interface OwnConversation {
  conversationId: string;
  isNew: boolean;
}
