import { readFileSync } from 'node:fs';
import { Refusal } from '../answer';
import type { PlainReason } from '../reasons';

/** Blanks of all scripts, and invisible characters that only steer the letters beside them. */
const UNSEEN = /[\s\p{Cc}\p{Cf}\p{Default_Ignorable_Code_Point}\u2800]/gu;

/** A text without all that nobody sees. */
export const onlySeen = (text: string): string => text.replace(UNSEEN, '');

const plain = (text: string): string => onlySeen(text.normalize('NFKC')).toLowerCase();

const words = readFileSync(new URL('./sensitive-words.txt', import.meta.url), 'utf8')
  .split('\n')
  .filter((line) => line.trim() && !line.startsWith('#'))
  .map(plain);

const REASONS: Record<string, PlainReason> = { nickname: 'nicknameSensitive', bio: 'bioSensitive' };

export function isSensitive(text: string): boolean {
  const searched = plain(text);
  return words.some((word) => searched.includes(word));
}

/** Refuses a text that everyone can read and that holds a word of the list. */
export function refuseSensitive(text: string, field: string): void {
  if (isSensitive(text)) throw new Refusal(403, REASONS[field] ?? 'textSensitive');
}
