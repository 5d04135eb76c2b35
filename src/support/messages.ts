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
  /** When the message was written, by the sender's clock; it stays the same if it is sent again. */
  clientTime: number;
  sending?: boolean;
  /** The message didn't arrive; a tap sends it again. */
  isUnsent?: boolean;
  /** Why the server doesn't take the message. */
  refusal?: string;
  /** The picture of a message that the server doesn't have yet. */
  picture?: Blob;
}

/** The id of the message that begins a new conversation; the server doesn't know it. */
export const GREETING = 'welcome';

/** A message that the server doesn't have yet. */
export const isPending = ({ sending, isUnsent }: ChatMessage): boolean =>
  Boolean(sending || isUnsent);

/**
 * Adds messages from the server, each once and in the order of time. They replace their copies that
 * were being sent; messages that the server doesn't have yet stay at the end.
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
  // The greeting always comes first: its time is from this device, whose clock may be ahead.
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

/** The time of a message, without the parts that the reader knows, such as today's date. */
export function timeLabel(side: Side, time: number, now = Date.now()): string {
  const written = dateTime(time);
  const clock = written.slice(11);
  if (isSameDay(time, now)) return clock;
  if (side === 'user') return written;
  if (isYesterday(time, now)) return `${t('yesterday')} ${clock}`;
  const isThisYear = written.slice(0, 4) === dateTime(now).slice(0, 4);
  return isThisYear ? written.slice(5) : written;
}

/** The day that stands over the first message; users see it only for today and yesterday. */
export function dayLabel(side: Side, time: number, now = Date.now()): string {
  if (isSameDay(time, now)) return t('today');
  if (isYesterday(time, now)) return t('yesterday');
  return side === 'user' ? '' : dateTime(time).slice(5, 10);
}
