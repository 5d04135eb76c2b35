import { promiseTimeout } from '@vueuse/core';
import { callFunction } from '@/platform/cloud';
import { first, type Row } from '@/text/record';
import { withoutMarks } from '@/text/plain';
import { ranked } from '@/text/ranked';
import type { TierOf } from '@/text/rules';
import { searchable } from '@/text/search';
import { searchableAlike } from '@/text/similar';
import type { StudyLanguage } from './types';
import { columnsOf } from './word';

type Search = (query: string) => readonly Row[] | Promise<readonly Row[]>;

/** Prepares a vocabulary once; the function gives the hits of a query, best first. */
export type SearchRule = (words: readonly Row[], language: StudyLanguage) => Promise<Search>;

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

/** The texts of these fields in lower case. */
const textsOf =
  (language: StudyLanguage, fields: readonly string[]) =>
  (word: Row): string[] =>
    fields.map((field) => first(word, columnsOf(language, field)).toLowerCase());

/** Ranks each word by what the texts of these fields say. */
export const rankedBy =
  (tierOf: TierOf, ...fields: readonly string[]): SearchRule =>
  async (words, language) => {
    const texts = words.map(textsOf(language, fields));
    return (query) => {
      const sought = query.trim().toLowerCase();
      return ranked(words, (_, place) => tierOf(texts[place] as string[], sought));
    };
  };

/** Finds words in spite of a slip in the query. */
export const alike =
  (...fields: readonly string[]): SearchRule =>
  (words, language) =>
    searchableAlike(
      words,
      fields.map((field) => columnsOf(language, field)),
    );

/** Chinese characters have no marks to leave out. */
const CHARACTERS = /^[\p{Ideographic}\p{P}\s]*$/u;

/** What is found without regard to the letters' marks comes last: few keyboards have them. */
export const markless =
  (rule: SearchRule): SearchRule =>
  async (words, language) => {
    const search = await rule(words, language);
    let searchPlain: Search | undefined;
    const originals = new Map<Row, Row>();
    return async (query) => {
      const found = await search(query);
      if (CHARACTERS.test(query)) return found;
      if (!searchPlain) {
        for (const word of words) {
          const texts = Object.entries(word).map(([name, text]) => [
            name,
            typeof text === 'string' ? withoutMarks(text) : text,
          ]);
          originals.set(Object.fromEntries(texts), word);
        }
        searchPlain = await rule([...originals.keys()], language);
      }
      const alike = (await searchPlain(query)).map((word) => originals.get(word) ?? word);
      return [...new Set([...found, ...alike])];
    };
  };

/** Milliseconds; the words that are here answer sooner than a slow network. */
const PATIENCE = 2000;

/**
 * Asks the backend for the hits and ranks them by a rule; without an answer the rule searches the
 * words that are here.
 */
export const onServer =
  (rule: SearchRule): SearchRule =>
  async (words, language) => {
    const searchHere = await rule(words, language);
    return async (query) => {
      const answer = await Promise.race([
        callFunction<Row[]>('vocabService', {
          action: 'searchVocab',
          language: language.code,
          word: query.trim(),
          page: 0,
          pageSize: 20,
        }),
        promiseTimeout(PATIENCE),
      ]);
      const data = answer?.ok ? answer.data : undefined;
      if (!Array.isArray(data) || data.length === 0) return searchHere(query);
      const { derive = (row: Row) => row } = language;
      const found = data.map((row) => ({ ...row, ...derive(row) }));
      return (await rule(found, language))(query);
    };
  };

/** A line of a row under its headword. */
export interface DictionaryLine {
  field: string;
  /** Text key of what stands before the text. */
  label?: string;
  /** Keeps its place when it has no text. */
  always?: true;
  /** Senses that the text parts by "|" are numbered. */
  senses?: true;
}

/** A part of a language's words; what it doesn't say of itself is as for the whole dictionary. */
export interface DictionaryPart {
  id: string;
  /** In its own language, or a text key. */
  name: string;
  /** Stands small beside the name. */
  latin?: string;
  /** Path in the content store. */
  source: string;
  /** Reads a file that is neither CSV nor JSON. */
  read?: (text: string) => Row[];
  search?: SearchRule;
  lines?: DictionarySettings['lines'];
  /** Path of an entry's picture in the content store; such an entry opens nothing. */
  picture?: (row: Row) => string;
}

/**
 * What is special about one language's dictionary; `{}` is an ordinary one. Fields are those of
 * the language, or else columns of its vocabulary.
 */
export interface DictionarySettings {
  search?: SearchRule;
  /** The word list, when it isn't the one of the flash cards: a path in the content store. */
  source?: string;
  /** The parts that the words come in, each with a file of its own. */
  parts?: readonly DictionaryPart[];
  /** The parts stand side by side over the words; else the user chooses one first. */
  partsAsTabs?: true;
  /** Says above the words what can be looked up. */
  welcome?: true;
  lines?: readonly (string | DictionaryLine)[];
  /** Stands small beside the headword. */
  badge?: string;
  /** Each word can be heard in its row. */
  canBeHeard?: true;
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
  /** Where a word opens, when it isn't the language's own word screen. */
  detail?: string;
}

type Always = 'search' | 'lines' | 'placeholder';

const DEFAULTS: Required<Pick<DictionarySettings, Always>> = {
  search: tiers(['word'], ['reading', 'meaning']),
  lines: ['reading', 'meaning'],
  placeholder: 'searchPlaceholderGeneric',
};

export const dictionaryOf = ({ dictionary }: StudyLanguage) => ({ ...DEFAULTS, ...dictionary });
