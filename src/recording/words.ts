/** The words that can be recorded in a project: the everyday ones, and those that its user added. */

export interface WordListItem {
  word: string;
  /** How common the word is: 1 is the commonest; 0 for one that the user added. */
  frequency: number;
  recorded: boolean;
}

export type WordFilter = 'all' | 'unrecorded' | 'recorded';

export const wholeNumber = (value: unknown): number => parseInt(String(value), 10) || 0;

/** The user's own words come first, then the others, the commonest first. */
export function buildWords(
  ranks: Readonly<Record<string, unknown>>,
  /** The newest first. */
  custom: readonly { word: string }[],
  recorded: ReadonlySet<string>,
): WordListItem[] {
  const own = custom.filter(({ word }) => !Object.hasOwn(ranks, word)).reverse();
  const common = Object.entries(ranks).map(([word, rank]) => ({ word, rank: wholeNumber(rank) }));
  return [...own.map(({ word }) => ({ word, rank: 0 })), ...common]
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
  search: string,
): WordListItem[] {
  const wanted = search.trim().toLowerCase();
  return words.filter((item) => PASSES[filter](item) && item.word.toLowerCase().includes(wanted));
}
