/*
 * Follows one draft through changes of account, with a map in place of the device's storage.
 * Signing in restores drafts asynchronously, so the test waits for each name to show.
 */
import { expect, it, vi } from 'vitest';
import { clearUserData, setUserInfo } from '@/session/user';
import { addStroke, EMPTY } from './drawing';
import { clearDraft, useSymbolDraft } from './useSymbolDraft';

const drawing = addStroke(EMPTY, { size: 3, points: [{ x: 1, y: 1 }] });
/**
 * Hoisted because vi.mock is moved above the imports and its factory needs the map.
 */
const device = vi.hoisted(() => new Map<string, unknown>());
vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    get: async (key: string) => device.get(key),
    set: async (key: string, value: unknown) => Boolean(device.set(key, value)),
    remove: async (key: string) => void device.delete(key),
  },
}));

it('finds an account’s draft of an earlier version, also after one that he began as a guest', async () => {
  device.set('symbolDraft', { owner: 'anna', pinyin: 'shan', drawing });
  const { pinyin } = useSymbolDraft();
  const shows = (name: string) => vi.waitFor(() => expect(pinyin.value).toBe(name));
  setUserInfo({ _id: 'bo' });
  pinyin.value = 'bo’s';
  setUserInfo({ _id: 'anna' });
  await shows('shan');

  clearUserData();
  expect(pinyin.value).toBe('');
  pinyin.value = 'guest’s';
  setUserInfo({ _id: 'anna' });
  await shows('guest’s');
  // Clearing the guest's draft keeps the older one beneath it, which the next useSymbolDraft
  // brings back.
  clearDraft('anna', { pinyin: 'guest’s', drawing: EMPTY });
  expect(pinyin.value).toBe('');
  useSymbolDraft();
  await shows('shan');
  setUserInfo({ _id: 'bo' });
  await shows('bo’s');
  // The former key and the guest's are gone once their drafts have moved to an account.
  expect([...device.keys()].sort()).toEqual(['symbolDraft_anna', 'symbolDraft_bo']);
});
