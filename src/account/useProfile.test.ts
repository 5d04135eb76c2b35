// @vitest-environment jsdom
import { expect, it, vi } from 'vitest';
import { createApp } from 'vue';
import { startSession } from '@/session/session';
import { getUserInfo } from '@/session/user';
import { useProfile } from './useProfile';

/** Answers the calls for a profile, in their order. */
const calls = vi.hoisted((): ((answer: object) => void)[] => []);
vi.mock('@/runtime', () => ({ onPageShow: () => {} }));
vi.mock('@/i18n', () => ({ t: (key: string) => key }));
// Each request stays pending until the test calls its resolver, so the answers can arrive in any
// order.
vi.mock('./studyLanguage', () => ({
  askAccount: () => new Promise((resolve) => calls.push(resolve)),
}));

/**
 * A timer runs after the promise callbacks already queued, so an answer has reached the refs
 * before they are checked.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));
const profile = (nickname: string) => ({ code: 0, data: { _id: 'a1', id: 'anna', nickname } });

it('a new sign-in asks anew while an older call hangs, whose answer changes nothing', async () => {
  let screen!: ReturnType<typeof useProfile>;
  // `useProfile` registers `onUnmounted`, which needs a running component setup.
  const setup = () => {
    screen = useProfile();
    return () => null;
  };
  createApp({ setup }).mount(document.createElement('div'));
  const { isLoading, hasFailed, loadUserProfile } = screen;
  startSession({ _id: 'a1', id: 'anna' }, 'old');
  const shared = loadUserProfile();
  expect(calls).toHaveLength(1);

  // The same account with another token: the hanging first request must not be reused, so a second
  // one starts.
  startSession({ _id: 'a1', id: 'anna' }, 'new');
  expect(calls).toHaveLength(2);
  calls[1]?.(profile('new'));
  await settled();
  expect([isLoading.value, hasFailed.value, getUserInfo()?.nickname]).toEqual([
    false,
    false,
    'new',
  ]);

  // The late 401 belongs to the old token and must neither end the new session nor set
  // `hasFailed`.
  calls[0]?.({ code: 401 });
  await settled();
  expect([isLoading.value, hasFailed.value, getUserInfo()?.nickname]).toEqual([
    false,
    false,
    'new',
  ]);
  // The first load still gives true despite its own 401, once this third request is answered.
  calls[2]?.(profile('new'));
  expect(await shared).toBe(true);
});
