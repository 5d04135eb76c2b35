import { LANGUAGES } from '@/languages';
import { storage } from '@/platform/storage';
import { decodeText } from '@/runtime';
import { isRecord, unpacked, type Row } from '@/text/record';

function parse(data: string): Row {
  try {
    const value: unknown = JSON.parse(decodeText(data));
    return isRecord(value) && !Array.isArray(value) ? value : {};
  } catch {
    return {};
  }
}

/**
 * An address can name any key, and the value under it is removed: only hand-overs may be read.
 * Their keys begin with a language or with word details, then comes the time, and perhaps a few
 * characters.
 */
function isHandOver(key: string): boolean {
  const [, prefix = ''] = /^(\w+?)_\d{13}(?:_[\da-z]{1,9})?$/.exec(key) ?? [];
  return Object.hasOwn(LANGUAGES, prefix) || /detail/i.test(prefix);
}

/** The fields of a word that stand in the address itself. */
function toldFields(query: Readonly<Record<string, string>>): Row {
  const text = (name: string) => decodeText(query[name] ?? '');
  const mandarin = text('mandarin');
  const senses = unpacked(text('meanings'));
  const meaning = Array.isArray(senses) ? senses : mandarin;
  const fields = { phonetic: text('phonetic'), pos: text('pos'), mandarin, meaning };
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value.length > 0));
}

/** The record that a page is opened with: handed over once under a key, or in its address. */
export function openedRecord(query: Readonly<Record<string, string>>): Row {
  const { storageKey = '', word = '', data = '' } = query;
  const stored = isHandOver(storageKey) ? storage.get(storageKey) : undefined;
  if (isRecord(stored)) {
    storage.remove(storageKey);
    return stored;
  }
  const sent = { ...parse(data), ...toldFields(query) };
  return {
    ...sent,
    word: sent.word || decodeText(word),
    fullData: sent.fullData ?? sent,
    isFromLink: true,
  };
}
