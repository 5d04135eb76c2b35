/*
 * Checks that values live on in memory when the device refuses them, and that watchers and the
 * list of keys follow.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { storage } from './storage';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['full', { getItem: () => '"old"', removeItem: () => undefined }],
  ['forbidden', undefined],
])('a %s storage still serves until the app closes', (_, device) => {
  vi.stubGlobal('localStorage', device);
  const value = storage.watch('choice');
  // The full device has no `setItem`, so the call throws, and the value in memory hides "old".
  storage.set('choice', 'new');
  expect(storage.get('choice')).toBe('new');
  expect(value.value).toBe('new');
  expect(storage.keys()).toContain('choice');
  storage.remove('choice');
  expect(storage.keys()).not.toContain('choice');
});
