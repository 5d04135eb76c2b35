/** The words that can be recorded in a project: the everyday ones, and those that its user added. */

export interface WordListItem {
  word: string;
  /** How common the word is: 1 is the commonest; 0 for one that the user added. */
  frequency: number;
  recorded: boolean;
}

export type WordFilter = 'all' | 'unrecorded' | 'recorded';

export const wholeNumber = (value: unknown): number => parseInt(String(value), 10) || 0;

/** First come the words that were added, here and on other devices, then the others, the commonest first. */
export function buildWords(
  ranks: Readonly<Record<string, unknown>>,
  /** The newest first. */
  custom: readonly { word: string }[],
  recorded: ReadonlySet<string>,
): WordListItem[] {
  // Words that were added on another device are known here by their recordings.
  const added = new Set([...custom.map(({ word }) => word).reverse(), ...recorded]);
  const own = [...added].filter((word) => !Object.hasOwn(ranks, word));
  const common = Object.entries(ranks).map(([word, rank]) => ({ word, rank: wholeNumber(rank) }));
  return [...own.map((word) => ({ word, rank: 0 })), ...common]
    .sort((a, b) => a.rank - b.rank)
    .map(({ word, rank }) => ({ word, frequency: rank, recorded: recorded.has(word) }));
}

const PASSES: Readonly<Record<WordFilter, (item: WordListItem) => boolean>> = {
  all: () => true,
  unrecorded: ({ recorded }) => !recorded,
  recorded: ({ recorded }) => recorded,
};

export function narrow(
  words: readonly WordListItem[],
  filter: WordFilter,
  isWanted: (word: string) => boolean,
): WordListItem[] {
  return words.filter((item) => PASSES[filter](item) && isWanted(item.word));
}
