import { statusIn } from './waiting';
import type { WordListItem } from './words';

/** The words of the list that the recorder was opened from, so that it can go on to the next. */
let list: readonly WordListItem[] = [];

export const followList = (words: readonly WordListItem[]): void => void (list = words);

/** The next word in the list that is still to be recorded, or recorded anew, in a project. */
export function wordAfter(word: string, projectId?: string): WordListItem | undefined {
  const index = list.findIndex((item) => item.word === word);
  if (index < 0) return undefined;
  const statusOf = statusIn(projectId);
  return list
    .slice(index + 1)
    .find((item) => ['toRecord', 'uploadFailed'].includes(statusOf(item.word)));
}
