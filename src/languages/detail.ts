import type { Names, Row } from '@/text/record';
import type { Clips } from './voice';

/** The names that an entry may have a line under, or a field that stands behind a label. */
export type EntryLine = Names | { field: string; label: string };

/** How the entries of a list are found; each shows its lines one under another. */
export type DetailList =
  | {
      /** Parts the entries where the field is one text. */
      cutAt: string;
      /** The lines of an entry that is no text. */
      lines?: readonly EntryLine[];
      /** An entry's own recording. */
      clips?: (entry: Row) => Clips;
    }
  | {
      /** Columns of the row: one entry, or ten with their number in the place of `#`. */
      columns: readonly string[];
      /** The place of the line that can be heard. */
      spoken?: number;
      /** The place of the line that says in Chinese what the entry means. */
      told?: number;
      /** The column that says it in a reader's language, whose code stands in the place of `@`. */
      translated?: string;
    };

export interface DetailSection {
  /** A text key. */
  label: string;
  field: string;
  list?: DetailList;
  /** Keeps its place when it has no text. */
  always?: true;
  /** Each numbered sense begins a line, also in an entry. */
  senses?: true;
  /** The recording of its text. */
  clips?: (row: Row) => Clips;
  /** Writes its text anew for the reader. */
  write?: (text: string) => string;
  /** Only readers of Chinese see it. */
  chinese?: true;
  /** Others see it where it can be said in their language. */
  told?: true;
}

/**
 * What is special about one language's word screen; `{}` is an ordinary one. Fields are those of
 * the language, or else columns of its vocabulary.
 */
export interface DetailSettings {
  /** A file that says more of words than the vocabulary; a word that is only named is sought there. */
  source?: string;
  /** Columns that the word screen takes a field from first, before those that the dictionary has. */
  fields?: Readonly<Record<string, Names>>;
  /** Text key of what the screen's title says before the headword. */
  title?: string;
  /** Stands small under the headword. */
  badge?: string;
  /** The field with the syllables of the headword: each stands with its sign. */
  syllables?: string;
  /** In their order; `translation` stands for the meaning in the interface language. */
  sections?: readonly (DetailSection | 'translation')[];
}

export const DETAIL_DEFAULTS: Required<Pick<DetailSettings, 'sections'>> = {
  sections: [
    { label: 'pinyinLabel', field: 'reading' },
    { label: 'definition', field: 'meaning' },
  ],
};
