import type { WordListItem } from './words';

/** The words of the list that the recorder was opened from, so that it can go on to the next. */
let list: readonly WordListItem[] = [];

export const followList = (words: readonly WordListItem[]): void => void (list = words);

/** The next word in the list that wasn't recorded when the recorder opened. */
export function wordAfter(word: string): WordListItem | undefined {
  const index = list.findIndex((item) => item.word === word);
  return index < 0 ? undefined : list.slice(index + 1).find(({ recorded }) => !recorded);
}
