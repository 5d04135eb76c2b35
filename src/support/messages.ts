import { t } from '@/i18n';
import { dateTime, isSameDay, isYesterday } from '@/utils/dateTime';

export type Side = 'user' | 'admin';

export interface ChatMessage {
  _id: string;
  content: string;
  type: 'text' | 'image';
  images: string[];
  senderType: Side;
  senderId: string;
  senderName?: string;
  createTime: number;
  /** The sender's clock: the same message sent again has the same. */
  clientTime: number;
  sending?: boolean;
  /** It didn't arrive; a tap sends it again. */
  isUnsent?: boolean;
  /** Why the server doesn't take it. */
  refusal?: string;
  /** It still lies on this device. */
  picture?: Blob;
}

/** The id of the message that begins a new conversation; the server doesn't know it. */
export const GREETING = 'welcome';

/** A message that the server doesn't have yet. */
export const isPending = ({ sending, isUnsent }: ChatMessage): boolean =>
  Boolean(sending || isUnsent);

/**
 * Adds what the server has: each message once, in the order of time. One that was being sent gives
 * way to itself; what the server doesn't have yet stays at the end.
 */
export function mergeMessages(
  held: readonly ChatMessage[],
  arrived: readonly ChatMessage[],
): ChatMessage[] {
  const ids = new Set(arrived.map(({ _id }) => _id));
  const nameOf = (message: ChatMessage) => `${message.senderType} ${message.clientTime}`;
  const names = new Set(arrived.map(nameOf));
  const left = held.filter(
    (message) => !ids.has(message._id) && !(isPending(message) && names.has(nameOf(message))),
  );
  const stored = [...left.filter((message) => !isPending(message)), ...arrived];
  // The greeting has the time of this device, whose clock may be ahead.
  const timeOf = ({ _id, createTime }: ChatMessage) => (_id === GREETING ? 0 : createTime);
  stored.sort((one, other) => timeOf(one) - timeOf(other));
  return [...stored, ...left.filter(isPending)];
}

const PAUSE = 5 * 60_000;

/** Whether a message says when it was written: after a pause, and for the team after midnight. */
export function hasTime(side: Side, message: ChatMessage, before?: ChatMessage): boolean {
  if (!before || message.createTime - before.createTime > PAUSE) return true;
  return side === 'admin' && !isSameDay(message.createTime, before.createTime);
}

/** The time of a message, without what goes without saying. */
export function timeLabel(side: Side, time: number, now = Date.now()): string {
  const written = dateTime(time);
  const clock = written.slice(11);
  if (isSameDay(time, now)) return clock;
  if (side === 'user') return written;
  if (isYesterday(time, now)) return `${t('yesterday')} ${clock}`;
  const isThisYear = written.slice(0, 4) === dateTime(now).slice(0, 4);
  return isThisYear ? written.slice(5) : written;
}

/** Stands over the first message. */
export function dayLabel(side: Side, time: number, now = Date.now()): string {
  if (isSameDay(time, now)) return t('today');
  if (isYesterday(time, now)) return t('yesterday');
  return side === 'user' ? '' : dateTime(time).slice(5, 10);
}
