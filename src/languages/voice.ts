import type { FunctionName } from '@/platform/functions';
import type { Row } from '@/text/record';

/**
 * A recording: for each part that sounds, such as a syllable, the addresses that may have it, the
 * likeliest first.
 */
export type Clips = readonly (readonly string[])[];

/**
 * A text that is spoken, or a recording. `language` is the interface language in which a text is
 * written, if it isn't the word's own.
 */
export type Sound = { say: string; language?: string } | { clips: Clips };

export interface Reading {
  field: string;
  section?: string;
  /** The words said before the field, in the language of the voice. */
  before: string;
}

/** The cloud functions that speak a language. */
export type SpeechService = Extract<FunctionName, `${string}TTS`>;

export interface VoiceSettings {
  /** The cloud function that speaks the language, and the tags of a device's own voices for it. */
  speech?: { call: SpeechService; tags?: readonly string[] };
  /** The field that is spoken for a word; the headword without it. */
  says?: string;
  /** A word's recording in the content store or in an archive. */
  clips?: (row: Row) => Clips;
  /** How fast the recordings play. */
  rate?: number;
  /**
   * Fields that are read aloud after the word; `section` shows the text, if not one of the field's
   * name.
   */
  reads?: readonly Reading[];
  /**
   * A tap on the button of a single sound begins it anew; without this setting the tap ends it, as
   * it always ends a longer reading.
   */
  restarts?: true;
}
