/** The characters of each reading, as lines of a character and its reading give them. */
export type Readings = Readonly<Record<string, readonly string[]>>;

/** The keys that a keyboard shows. */
export interface Keys {
  /** From top to bottom: what they type, or the name of what they do. */
  rows: readonly (readonly string[])[];
  /** What stands on a key that types something else. */
  labels?: Readonly<Record<string, string>>;
  /** Short names of characters that can't be seen. */
  names?: Readonly<Record<string, string>>;
  /** What a key offers when it is held. */
  variants?: Readonly<Record<string, readonly string[]>>;
  /** The keys of a row share its whole width. */
  isWide?: true;
  /** The script runs in columns, where its letters stand upright. */
  isTurned?: boolean;
}

/** What keys do otherwise than on most keyboards. */
export interface KeyRules {
  /** The typed keys after one more; else it is added at their end. */
  join?: (buffer: string, key: string) => string;
  /** What a letter can become; offered while it stands at the end, and when its key is held. */
  variants?: Keys['variants'];
  /** Stands behind every candidate in the host's text. */
  after?: string;
  /** Typed keys without a match stay where they are on `confirm`. */
  keepsUnmatched?: true;
  /** Space and the end of typing are the host's affair. */
  leavesToHost?: true;
}

/** One candidate keyboard: typed keys are looked up in a table of the content store. */
export interface KeyboardSettings<Table extends object = object> extends KeyRules, Keys {
  file: string;
  /** Makes the table of a text file, or of what a JSON file holds; else that is the table. */
  read?: { text: (body: string) => Table } | { json: (body: never) => Table };
  /** Where the table is kept on the device; without it each keyboard fetches its own. */
  copyKey?: string;
  /** The table is fetched when the keyboard is first shown, and again while it is missing. */
  loadsWhenShown?: true;
  /** Keys are accepted before the table is there. */
  typesAhead?: true;
  /** Text keys: a failed load, and the two hints while nothing is typed. */
  failure: string;
  placeholder?: string;
  start?: string;
  /** Text key of a line on how the characters are coded. */
  help?: string;
  /** The candidates' font family. */
  face: string;
  /** Each candidate is shown once more as the modern character. */
  showsModern?: true;
  /**
   * Prepares the table; the function gives the candidates of what was typed, best first. `isSettled`:
   * the last letter is to stay as it is.
   */
  lookupIn: (table: Table) => (buffer: string, isSettled?: boolean) => string[];
}

export const LETTERS = [
  [...'qwertyuiop'],
  [...'asdfghjkl'],
  ['clear', ...'zxcvbnm', 'delete'],
] as const;

/** Settings for the engine, which hands each keyboard only its own table. */
export const keyboard = <Table extends object>(settings: KeyboardSettings<Table>) =>
  settings as unknown as KeyboardSettings;
