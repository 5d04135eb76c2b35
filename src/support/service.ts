import { callFunction, type CallResult } from '@/platform/cloud';
import type { ActionName, InputOf, ResultOf } from '@/platform/functions';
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

export const callChatService = <A extends ActionName<'customerService'>>(
  side: Side,
  action: A,
  data: InputOf<'customerService', A>,
): Promise<CallResult<ResultOf<'customerService', A>>> =>
  callFunction('customerService', { action, [SIDES[side].caller]: callerId(), ...data });
