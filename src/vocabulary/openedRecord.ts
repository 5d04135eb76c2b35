import { storage } from '@/platform/storage';
import { decodeText } from '@/runtime';
import { isRecord, type Row } from '@/text/record';

function parse(data: string): Row {
  try {
    const value: unknown = JSON.parse(decodeText(data));
    return isRecord(value) && !Array.isArray(value) ? value : {};
  } catch {
    return {};
  }
}

/** The record that a page is opened with: handed over once under a key, or in its address. */
export function openedRecord(query: Readonly<Record<string, string>>): Row {
  const { storageKey, word = '', data = '' } = query;
  const stored = storageKey ? storage.get(storageKey) : undefined;
  if (storageKey && isRecord(stored)) {
    storage.remove(storageKey);
    return stored;
  }
  const sent = parse(data);
  return { ...sent, word: sent.word || decodeText(word), fullData: sent.fullData ?? sent };
}
