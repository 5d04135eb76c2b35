import { describe, expect, it, vi } from 'vitest';
import { openedRecord } from './openedRecord';

const stored = new Map<string, string>();
vi.stubGlobal('localStorage', {
  getItem: (key: string) => stored.get(key) ?? null,
  removeItem: (key: string) => void stored.delete(key),
});

describe('the record that a word screen is opened with', () => {
  const data = encodeURIComponent('{"word":"b","meaning":"100%"}');

  it('is the one under the key, which is read once', () => {
    stored.set('key_1', '{"word":"a"}');
    const query = { storageKey: 'key_1', word: 'c', data };
    expect(openedRecord(query)).toEqual({ word: 'a' });
    expect(openedRecord(query)).toMatchObject({ word: 'b', meaning: '100%' });
  });

  it.each([
    ['%E5%A5%B3', undefined, '女'],
    ['100%', '{broken', '100%'],
    [undefined, undefined, ''],
  ])('is the word "%s" of the address', (word, sent, shown) => {
    expect(openedRecord({ ...(word && { word }), ...(sent && { data: sent }) }).word).toBe(shown);
  });
});
