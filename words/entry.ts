import type { Cells } from './table';

/** What many languages have a word for. */
export interface Meaning extends Cells {
  id: string;
  unit: string;
  pos: string;
  zh: string;
  en: string;
}

/** One word of a list, with what its meaning gives where the list says nothing of its own. */
export interface Word {
  /** A key of `meanings.csv`, or "" for a word that only this language has. */
  meaning: string;
  word: string;
  reading: string;
  pos: string;
  zh: string;
  en: string;
  /** Keys of `sources.csv`, joined by "+". */
  source: string;
  /** Further columns of this language's list. */
  [column: string]: string;
}

/** One file of the store that is made from a list. */
export interface StoreFile {
  path: string;
  /** What the file holds of a word, under the names that the app reads there; none: left out. */
  row: (word: Word, place: number) => object | undefined;
  /** A JSON file that holds its list under this name. */
  under?: string;
  /** Every cell of a CSV file stands in quotation marks. */
  quotes?: true;
}

export interface WordList {
  /** How the words are spelled, for whoever uses or corrects the list. */
  spelling: string;
  /** What each word and each reading looks like. */
  word: RegExp;
  reading?: RegExp;
  /** How the sign sounds with which a word is written; the word itself may sound otherwise. */
  signReading?: (word: string) => string;
  files: readonly StoreFile[];
}
