import type { Row } from '@/text/record';

/** A row as somebody's file may have it, and what a reader of Chinese sees of it. */
export interface Case {
  row: Row;
  /** The headword and the lines below it. */
  dictionary?: string[];
  /** The word, its reading and further lines, its meaning. */
  card?: string[];
  /** The headword and each section's text. */
  detail?: string[];
}

type Shown = Omit<Case, 'row'>;

/** The texts of a case where the dictionary, the card and the word screen show the same. */
export const everywhere = (...shown: string[]): Shown => ({
  dictionary: shown,
  card: shown,
  detail: shown,
});

/** A case for each of these columns: whichever holds the value, the same is shown. */
export const inAny = (names: readonly string[], value: unknown, rest: Row, shown: Shown): Case[] =>
  names.map((name) => ({ row: { ...rest, [name]: value }, ...shown }));
