import { translate } from '@/vocabulary/meanings';

/** What a word to record means, for readers of other languages; "" if the word itself says it. */
export function meaningTold(word: string): string {
  const { text } = translate(word);
  return text === word ? '' : text;
}
