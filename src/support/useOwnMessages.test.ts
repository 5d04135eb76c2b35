import { expect, it, vi } from 'vitest';
import type { Outcome } from '@/session/fate';
import { setUserInfo } from '@/session/user';
import type { OwnMessage } from './ownMessages';
import { useOwnMessages } from './useOwnMessages';

const told = vi.hoisted((): string[] => []);
const dropped = vi.hoisted((): string[] => []);
const server = vi.hoisted(() => ({ outcome: 'sent' as unknown }));
vi.mock('@/i18n', () => ({ t: String, $t: String, anyText: String }));
vi.mock('@/runtime', () => ({ toast: (text: string) => told.push(text) }));
vi.mock('./ownMessages', () => ({
  ownMessages: {
    letters: { value: [] },
    ready: async () => {},
    put: async (content: object) => ({ id: '1', time: 1, content }),
    send: async () => server.outcome,
    drop: async ({ content }: { content: OwnMessage }) => dropped.push(content.content),
  },
}));

it.each<[Outcome, string[]]>([
  ['sent', []],
  ['unanswered', []],
  [{ later: '' }, []],
  [{ later: 'busy' }, ['busy']],
  [{ never: { reason: 'tooLarge' } }, ['refused_tooLarge']],
])('a message whose sending ends as %j is answered by %j', async (outcome, texts) => {
  told.length = 0;
  server.outcome = outcome;
  setUserInfo({ _id: 'a1', id: 'anna' });
  expect(useOwnMessages('user', '').sendMessage('hello')).toBe(true);
  await new Promise((resolve) => setTimeout(resolve));
  expect(told).toEqual(texts);
});

it.each<[Outcome, string[]]>([
  [{ later: 'busy' }, []],
  [{ never: { reason: 'tooManyUploads' } }, ['[图片]']],
])('of a text and a picture whose sending ends as %j, %j goes', async (outcome, gone) => {
  dropped.length = 0;
  server.outcome = outcome;
  setUserInfo({ _id: 'a1', id: 'anna' });
  const { sendMessage, sendImage } = useOwnMessages('user', '');
  sendMessage('hello');
  sendImage(new Blob());
  await new Promise((resolve) => setTimeout(resolve));
  expect(dropped).toEqual(gone);
});
