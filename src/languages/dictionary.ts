import type { Row } from '@/text/record';
import { searchable } from '@/text/search';
import type { StudyLanguage } from './types';
import { columnsOf } from './word';

/** Prepares a vocabulary once; the function gives the hits of a query, best first. */
export type SearchRule = (
  words: readonly Row[],
  language: StudyLanguage,
) => Promise<(query: string) => readonly Row[]>;

/**
 * A word ranks by the first group of fields that holds the query, and in a group by equal, begins
 * with, contains.
 */
export const tiers =
  (...groups: readonly (readonly string[])[]): SearchRule =>
  (words, language) =>
    searchable(
      words,
      groups.map((fields) => fields.map((field) => columnsOf(language, field))),
    );

/** A line of a row under its headword. */
export interface DictionaryLine {
  field: string;
  /** Text key of what stands before the text. */
  label?: string;
  /** Keeps its place when it has no text. */
  always?: true;
}

/**
 * What is special about one language's dictionary; `{}` is an ordinary one. Fields are those of
 * the language, or else columns of its vocabulary.
 */
export interface DictionarySettings {
  search?: SearchRule;
  /** A query shows all its hits at once, not page by page. */
  allHits?: true;
  pageSize?: number;
  /** What shows while nothing is searched: the vocabulary's first page, or all of it. */
  preview?: 'page' | 'all';
  /** Stands under the last row of a list longer than a page: a text key. */
  end?: string;
  lines?: readonly (string | DictionaryLine)[];
  /** Stands small beside the headword. */
  badge?: string;
  /** The found text isn't marked. */
  unmarked?: true;
  /** The script's keyboard can be shown, and the search field is set in the script's face. */
  keyboard?: true;
  /** A text key. */
  placeholder?: string;
  /** Text key of what a failed load says, whatever the reason. */
  failure?: string;
  /** Where the vocabulary's copy is kept on the device; `<code>_dict` without a setting. */
  copyKey?: string;
  /** Opening a word makes the language the user's study language. */
  setsLanguage?: true;
  /** Prefix of the key under which a word is handed over; the language's own without one. */
  handOver?: string;
}

type Always = 'search' | 'pageSize' | 'preview' | 'lines' | 'placeholder';

const DEFAULTS: Required<Pick<DictionarySettings, Always>> = {
  search: tiers(['word'], ['reading', 'meaning']),
  pageSize: 20,
  preview: 'page',
  lines: ['reading', 'meaning'],
  placeholder: 'searchPlaceholderGeneric',
};

export const dictionaryOf = ({ dictionary }: StudyLanguage) => ({ ...DEFAULTS, ...dictionary });
