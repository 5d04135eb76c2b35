import type { TextKey } from '@/i18n';
import type { Names, Row } from '@/text/record';
import type { Clips } from './voice';

/** A line of an entry: the columns that may hold it, or a field with a label before it. */
export type EntryLine = Names | { field: string; label: TextKey };

/** How the entries of a list are found; each shows its lines one under another. */
export type DetailList =
  | {
      /** The separator between the entries, where the field is one text. */
      cutAt: string;
      /** The lines of an entry that is a record. */
      lines?: readonly EntryLine[];
      /** An entry's own recording. */
      clips?: (entry: Row) => Clips;
    }
  | {
      /** Columns of the row: one entry, or ten with their number in the place of `#`. */
      columns: readonly string[];
      /** The index of the line that can be heard. */
      spoken?: number;
      /** The index of the line that says in Chinese what the entry means. */
      meaningAt?: number;
      /** Shows an entry also where it has nothing but that meaning. */
      alsoMeaningAlone?: true;
      /**
       * The column with that meaning in a reader's language, whose code stands in the place of `@`.
       */
      translated?: string;
    };

export interface DetailSection {
  /** A text key. */
  label: TextKey;
  field: string;
  list?: DetailList;
  /** The section keeps its place when it has no text. */
  always?: true;
  /** Each numbered sense begins a line, also in an entry. */
  senses?: true;
  /** The recording of the section's text. */
  clips?: (row: Row) => Clips;
  /** Rewrites the text for the reader. */
  write?: (text: string) => string;
  /** Only readers of Chinese see the section. */
  chinese?: true;
  /** Readers of other languages see the section only where its text can be translated. */
  onlyTranslated?: true;
}

/**
 * Settings for one language's word screen; `{}` is an ordinary one. Fields are those of the
 * language, or else columns of its vocabulary.
 */
export interface DetailSettings {
  /** A row as its screen shows it to a reader, where he gets other texts than those of the row. */
  told?: (row: Row, reader: string) => Row;
  /**
   * A file that says more about words than the vocabulary; a word that comes without its record is
   * looked up there.
   */
  source?: string;
  /** Columns that the word screen reads for a field, before those of the dictionary. */
  fields?: Readonly<Record<string, Names>>;
  /** Text key of the part of the title before the headword. */
  title?: TextKey;
  /** The field that stands small under the headword. */
  badge?: string;
  /** The field with the syllables of the headword: each stands with its sign. */
  syllables?: string;
  /**
   * The sections in their order; `translation` stands for the meaning in the interface language.
   */
  sections?: readonly (DetailSection | 'translation')[];
}

export const DETAIL_DEFAULTS: Required<Pick<DetailSettings, 'sections'>> = {
  sections: [
    { label: 'pinyinLabel', field: 'reading' },
    { label: 'definition', field: 'meaning' },
  ],
};
