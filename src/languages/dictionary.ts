import type { Names } from '@/vocabulary/record';
import type { StudyLanguage } from './types';
import { columnsOf } from './word';

/** A line of a row under its headword. */
export interface DictionaryLine {
  field: string;
  /** Stands before the text. */
  label?: string;
  /** Keeps its place when it has no text. */
  always?: true;
}

/**
 * What is special about one language's dictionary; `{}` is an ordinary one. Fields are those of
 * the language, or else columns of its vocabulary.
 */
export interface DictionarySettings {
  /**
   * Groups of fields. A word ranks by the first group that holds the query, and in a group by
   * equal, begins with, contains.
   */
  search?: readonly (readonly string[])[];
  /** A query shows all its hits at once, not page by page. */
  allHits?: true;
  pageSize?: number;
  /** What shows while nothing is searched: the vocabulary's first page, all of it, or nothing. */
  preview?: 'page' | 'all' | 'none';
  lines?: readonly (string | DictionaryLine)[];
  /** Stands small beside the headword. */
  badge?: string;
  /** The found text isn't marked. */
  unmarked?: true;
  /** The script's keyboard can be shown, and the search field is set in the script's face. */
  keyboard?: true;
  /** A text key, or the text itself. */
  placeholder?: string;
  /** What a failed load says, whatever the reason. */
  failure?: string;
  /** Opening a word makes the language the user's study language. */
  setsLanguage?: true;
  /** Prefix of the key under which a word is handed over; the language's own without one. */
  handOver?: string;
}

type Always = 'search' | 'pageSize' | 'preview' | 'lines' | 'placeholder';

export const DICTIONARY_DEFAULTS: Required<Pick<DictionarySettings, Always>> = {
  search: [['word'], ['reading', 'meaning']],
  pageSize: 20,
  preview: 'page',
  lines: ['reading', 'meaning'],
  placeholder: 'searchPlaceholderGeneric',
};

/** The columns in which a language's dictionary searches, by their groups. */
export const searchedColumns = (language: StudyLanguage): Names[][] =>
  (language.dictionary?.search ?? DICTIONARY_DEFAULTS.search).map((fields) =>
    fields.map((field) => columnsOf(language, field)),
  );
