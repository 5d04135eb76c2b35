import { readFileSync } from 'node:fs';
import { Refusal } from '../answer';

const plain = (text: string): string => text.normalize('NFKC').toLowerCase().replace(/\s+/g, '');

const words = readFileSync(new URL('./sensitive-words.txt', import.meta.url), 'utf8')
  .split('\n')
  .filter((line) => line.trim() && !line.startsWith('#'))
  .map(plain);

/** Refuses a text that everyone can read and that holds a word of the list. */
export function refuseSensitive(text: string, name: string): void {
  const searched = plain(text);
  if (words.some((word) => searched.includes(word))) {
    throw new Refusal(403, `${name}包含敏感词，请修改`);
  }
}
