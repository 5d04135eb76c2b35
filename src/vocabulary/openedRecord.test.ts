import { describe, expect, it, vi } from 'vitest';
import { openedRecord } from './openedRecord';

const stored = new Map<string, string>();
vi.stubGlobal('localStorage', {
  getItem: (key: string) => stored.get(key) ?? null,
  removeItem: (key: string) => void stored.delete(key),
});

describe('the record that a word screen is opened with', () => {
  const data = encodeURIComponent('{"word":"b","meaning":"100%"}');

  it.each([
    'nushuDetail_1798000000000',
    'word_detail_nushu_1798000000000',
    'ewenkeyu_1798000000000_x3k9',
  ])('is the one under the key %s, which is read once', (storageKey) => {
    stored.set(storageKey, '{"word":"a"}');
    const query = { storageKey, word: 'c', data };
    expect(openedRecord(query)).toEqual({ word: 'a' });
    expect(openedRecord(query)).toMatchObject({ word: 'b', meaning: '100%' });
  });

  it.each(['userProgress', 'unfinishedRecording', 'nushu_dict', 'unsent_1798000000000'])(
    'is never one that the app keeps for itself, such as %s',
    (storageKey) => {
      stored.set(storageKey, '{"word":"a"}');
      expect(openedRecord({ storageKey }).word).toBe('');
      expect(stored.has(storageKey)).toBe(true);
    },
  );

  it('has what the address tells besides the word', () => {
    const query = { word: 'muke', phonetic: 'muk%C9%99', pos: '名词', mandarin: '河' };
    const told = { phonetic: 'mukə', pos: '名词', mandarin: '河', meaning: '河' };
    expect(openedRecord(query)).toMatchObject({ word: 'muke', fullData: told });
    const meanings = encodeURIComponent('["水","河"]');
    expect(openedRecord({ ...query, meanings }).meaning).toEqual(['水', '河']);
    expect(openedRecord({ ...query, meanings: '["水' }).meaning).toBe('河');
    expect(openedRecord({ word: 'muke' }).fullData).toEqual({});
  });

  it.each([
    ['%E5%A5%B3', undefined, '女'],
    ['100%', '{broken', '100%'],
    [undefined, undefined, ''],
  ])('is the word "%s" of the address', (word, sent, shown) => {
    expect(openedRecord({ ...(word && { word }), ...(sent && { data: sent }) }).word).toBe(shown);
  });
});
