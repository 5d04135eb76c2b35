// @vitest-environment jsdom
import { beforeEach, expect, it } from 'vitest';
import { storage } from '@/platform/storage';
import { generateUUID, getCsrfToken, getDeviceId, simpleHash } from './device';

// Device name and request token outlive a test in the storage, so each test has to start with an
// empty one.
beforeEach(() => localStorage.clear());

it.each([
  ['', '0'],
  ['abc', '22ci'],
  ['女', 'ho3'],
])('the hash of "%s" is %s', (text, hash) => expect(simpleHash(text)).toBe(hash));

// The sum is cut to 32 bits at each character, and 2147483648, the largest absolute value, has six
// digits in base 36.
it('the hash of a long text stays a short one', () =>
  expect(simpleHash('😀 some words '.repeat(99))).toMatch(/^[0-9a-z]{1,6}$/));

it('a UUID is random and of version 4', () => {
  expect(generateUUID()).toMatch(
    /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/,
  );
  expect(generateUUID()).not.toBe(generateUUID());
});

it('the device keeps its name, and a lost half of it is made anew', () => {
  const first = getDeviceId();
  expect(first).toMatch(/^web_[0-9a-f-]{36}\|fp_[0-9a-z]+_[0-9a-z]{8}$/);
  expect(getDeviceId()).toBe(first);
  // Only this half is lost. The new fingerprint hashes fresh random bytes, so it differs even
  // within the same millisecond.
  storage.remove('deviceFingerprint');
  const [id, fingerprint] = getDeviceId().split('|');
  expect(id).toBe(first.split('|')[0]);
  expect(fingerprint).not.toBe(first.split('|')[1]);
});

it.each([0, 31, 33])('a request token of %i characters is replaced', (length) => {
  storage.set('csrfToken', 'x'.repeat(length));
  const token = getCsrfToken();
  expect(token).toMatch(/^[A-Za-z0-9]{32}$/);
  // A run of eight x's would be a remainder of the stored token; chance practically never makes
  // one.
  expect(token).not.toContain('xxxxxxxx');
  expect(getCsrfToken()).toBe(token);
});
