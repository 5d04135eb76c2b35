// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest';
import { bus } from '@/platform/bus';
import { storage } from '@/platform/storage';
import { answered, calls, lost } from '@/platform/testing';
import { clearAllUserStates } from '@/session/session';
import { setUserInfo } from '@/session/user';
import { mergeProgressData } from './merge';
import { completeLevel, isCompleted, loadUserProgress } from './progress';

vi.mock('@/platform/cloud', () => ({ callFunction: vi.fn() }));
vi.mock('@/runtime', () => ({}));

/** Progress on the server, by account; while `isOffline` the server doesn't answer. */
let there: Record<string, object> = {};
let isOffline = false;

beforeEach(() => {
  there = {};
  isOffline = false;
  for (const key of storage.keys()) storage.remove(key);
  calls.mockImplementation(async (name, data) => {
    const { user_id: user = '', progressData } = data as { user_id: string; progressData?: object };
    if (isOffline) return lost;
    if (name === 'saveLevelProgress') there[user] = mergeProgressData(there[user], progressData);
    return answered({ data: there[user] });
  });
  setUserInfo({ _id: 'anna' });
});

it.each([
  [
    'bare ids beside whole entries',
    [{ nushu: ['a', 'nushu:a', 'b'] }],
    { nushu: ['nushu:a', 'nushu:b'] },
  ],
  ['a record in place of a list', [{ nushu: { a: true } }], { nushu: ['nushu:a'] }],
  ['a name of every object', [{ constructor: ['a'] }], { constructor: ['constructor:a'] }],
  [
    'two sides',
    [{ nushu: ['b'] }, { nushu: ['a'], yiyu: ['c'] }],
    { nushu: ['nushu:b', 'nushu:a'], yiyu: ['yiyu:c'] },
  ],
  ['what is none', [7, 'text', undefined, ['x'], { nushu: 3 }], { nushu: [] }],
])('progress is brought together from %s', (_, all, merged) => {
  expect(mergeProgressData(...all)).toEqual(merged);
});

it('a passed level is recorded, announced and sent', async () => {
  const heard = vi.fn();
  const off = bus.on('levelCompleted', heard);
  expect(await completeLevel('nushu', 'node1-1-1', { score: 3 })).toBe('saved');
  off();
  expect(heard).toHaveBeenCalledExactlyOnceWith({ levelId: 'node1-1-1', score: 3 });
  expect(isCompleted('nushu', 'node1-1-1')).toBe(true);
  expect(isCompleted('yiyu', 'node1-1-1')).toBe(false);
  expect(there).toEqual({ anna: { nushu: ['nushu:node1-1-1'] } });
});

it('an id that is no level of the course passes nothing', async () => {
  const nodes = [{ id: 'node1-1-1' }];
  storage.set('level_data_nushu', { data: [{ stages: [{ nodes }] }], timestamp: Date.now() });
  expect(await completeLevel('nushu', 'node1 1')).toBe('unknown');
  expect(storage.get('userProgress')).toBeUndefined();
  expect(await completeLevel('nushu', 'node1-1-1')).toBe('saved');
  expect(there).toEqual({ anna: { nushu: ['nushu:node1-1-1'] } });
});

it('levels passed offline stay after the sign-out, and are sent for their own account only', async () => {
  isOffline = true;
  expect(await completeLevel('nushu', 'a')).toBe('kept');
  clearAllUserStates();
  isOffline = false;

  setUserInfo({ _id: 'bo' });
  await loadUserProgress();
  expect(isCompleted('nushu', 'a')).toBe(false);
  expect(there.bo).toBeUndefined();

  clearAllUserStates();
  setUserInfo({ _id: 'anna' });
  there = { anna: { nushu: ['nushu:b'] } };
  await loadUserProgress();
  expect([isCompleted('nushu', 'a'), isCompleted('nushu', 'b')]).toEqual([true, true]);
  expect(there).toEqual({ anna: { nushu: ['nushu:b', 'nushu:a'] } });
  expect(storage.keys().filter((key) => key.startsWith('unsent'))).toEqual([]);
});

it('an answer that comes after a change of account is dropped', async () => {
  there = { anna: { nushu: ['a'] } };
  const loading = loadUserProgress();
  setUserInfo({ _id: 'bo' });
  await loading;
  expect(isCompleted('nushu', 'a')).toBe(false);
});
