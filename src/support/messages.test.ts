/*
 * Checks how stored, arriving and pending messages are merged, and when and how their times are
 * shown to each side. Texts are mocked as their keys, so labels don't depend on a language.
 */
import { expect, it, vi } from 'vitest';
import { dayLabel, hasTime, mergeMessages, timeLabel, type ChatMessage } from './messages';

vi.mock('@/i18n', () => ({ t: (key: string) => key }));

const message = (_id: string, time: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  _id,
  content: _id,
  type: 'text',
  images: [],
  senderType: 'user',
  senderId: 'anna',
  createTime: time,
  clientTime: time,
  ...more,
});
const idsOf = (messages: ChatMessage[]) => messages.map(({ _id }) => _id);

it('a poll adds new messages, keeps older pages and doubles no message that is being sent', () => {
  const sending = message('temp-9', 9, { sending: true });
  const unsent = message('temp-5', 5, { isUnsent: true });
  const held = [message('a', 1), message('b', 2), unsent, sending];
  // The arriving c has the sender type and clientTime of temp-9 and so replaces it, though their
  // ids differ. a stays without being in the answer, and temp-5 stays last despite its earlier
  // time.
  const arrived = [message('b', 2), message('c', 20, { clientTime: 9 })];
  expect(idsOf(mergeMessages(held, arrived))).toEqual(['a', 'b', 'c', 'temp-5']);
  // The team's answer may have been written in the same millisecond.
  const answer = message('d', 21, { senderType: 'admin', clientTime: 5 });
  expect(idsOf(mergeMessages(held, [answer]))).toEqual(['a', 'b', 'd', 'temp-5', 'temp-9']);
});

it('a message shows its time after a pause, in the form for the side that reads it', () => {
  const at = (text: string) => new Date(text).getTime();
  const now = at('2026-03-07T12:00');
  const [late, early] = [
    message('a', at('2026-03-06T23:59')),
    message('b', at('2026-03-07T00:01')),
  ];
  // The two are two minutes apart, less than the five-minute pause, but midnight lies between
  // them, which counts only for the team.
  expect([hasTime('user', early, late), hasTime('admin', early, late)]).toEqual([false, true]);
  const labels = (text: string) =>
    [timeLabel('user', at(text), now), timeLabel('admin', at(text), now)].join(' | ');
  expect(labels('2026-03-07T09:05')).toBe('09:05 | 09:05');
  expect(labels('2026-03-06T09:05')).toBe('2026-03-06 09:05 | yesterday 09:05');
  expect(labels('2025-03-06T09:05')).toBe('2025-03-06 09:05 | 2025-03-06 09:05');
  // Six days back, a user gets no day label at all.
  expect([dayLabel('user', at('2026-03-01T09:05'), now), dayLabel('admin', now, now)]).toEqual([
    '',
    'today',
  ]);
});
