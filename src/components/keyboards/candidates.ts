import type { KeyRules, Readings } from './settings';

/** The events of a script keyboard, which its host applies to its own text. */
export type KeyboardEvent =
  | ['character-selected', string]
  | ['delete']
  | ['clear']
  | ['confirm']
  | ['submit-comment', string];

export interface Pressed {
  /** The keys typed since the last candidate was taken. */
  buffer: string;
  /** The user has chosen the last letter as it is, so its variants aren't offered again. */
  isSettled?: boolean;
  events: KeyboardEvent[];
}

/**
 * Applies a key to the buffer, and gives the events for the host; `candidates` are those of the
 * buffer.
 */
export function press(
  key: string,
  buffer: string,
  candidates: readonly string[],
  rules: KeyRules = {},
  isSettled = false,
): Pressed {
  const [first] = buffer ? candidates : [];
  switch (key) {
    case 'space':
      return first
        ? take(first, buffer, rules, isSettled)
        : { buffer, events: [['character-selected', ' ']] };
    case 'newline':
      return { buffer: '', events: [['character-selected', '\n']] };
    case 'delete':
      return buffer
        ? { buffer: buffer.slice(0, -1), events: [] }
        : { buffer, events: [['delete']] };
    case 'clear':
      return { buffer: '', events: [['clear']] };
    case 'confirm': {
      const finished = finish(buffer, first, rules, isSettled);
      const hasUse = first || finished.events.length > 0;
      return hasUse ? finished : { ...finished, events: [['confirm']] };
    }
    default:
      return { buffer: rules.join?.(buffer, key) ?? buffer + key, events: [] };
  }
}

function finish(
  buffer: string,
  first: string | undefined,
  rules: KeyRules,
  isSettled: boolean,
): Pressed {
  if (first) return take(first, buffer, rules, isSettled);
  if (!buffer.trim() || rules.keepsUnmatched) return { buffer, events: [] };
  return { buffer: '', events: [['submit-comment', buffer], ['clear']] };
}

/** Takes a candidate: it goes to the host, but a variant replaces the last letter. */
export function take(
  text: string,
  buffer: string,
  { variants, after = '' }: KeyRules = {},
  isSettled = false,
): Pressed {
  const last = buffer.slice(-1);
  if (!isSettled && variants?.[last]?.includes(text)) {
    return { buffer: buffer.slice(0, -1) + text, isSettled: text === last, events: [] };
  }
  return { buffer: '', events: [['character-selected', text + after]] };
}

/** A variant chosen on a held key: it replaces the same letter, or comes after another one. */
export const addVariant = (buffer: string, key: string, variant: string): string =>
  (buffer.endsWith(key) ? buffer.slice(0, -1) : buffer) + variant;

const LONGEST_PIECE = 6;

/** Cuts typed letters into the longest pieces that are accepted; letters without a use are left out. */
export function segment(buffer: string, accepts: (piece: string) => boolean): string[] {
  const pieces: string[] = [];
  let start = 0;
  while (start < buffer.length) {
    let end = Math.min(start + LONGEST_PIECE, buffer.length);
    while (end > start && !accepts(buffer.slice(start, end))) end--;
    if (end > start) pieces.push(buffer.slice(start, end));
    start = Math.max(end, start + 1);
  }
  return pieces;
}

/** Reads lines of a character and its reading; lines that begin with "#" are notes. */
export function readingsIn(
  text: string,
  { gap = /\s+/, accepts = /./ }: { gap?: RegExp | string; accepts?: RegExp } = {},
): Readings {
  const table: Record<string, string[]> = Object.create(null);
  for (const line of text.split('\n')) {
    const [character, reading] = line.trim().split(gap);
    if (line.startsWith('#') || !character || !reading || !accepts.test(reading)) continue;
    (table[reading] ??= []).push(character);
  }
  return table;
}

export const unique = (texts: Iterable<string>): string[] => [...new Set(texts)];
