/** The characters of each reading. */
export type Readings = Readonly<Record<string, readonly string[]>>;

/** The keys that a keyboard shows. */
export interface Keys {
  /** The rows from top to bottom. A key is the text that it types, or the name of an action. */
  rows: readonly (readonly string[])[];
  /** The text on keys that type something else. */
  labels?: Readonly<Record<string, string>>;
  /** Short names of characters that can't be seen. */
  names?: Readonly<Record<string, string>>;
  /** The variants that a key offers while it is held. */
  variants?: Readonly<Record<string, readonly string[]>>;
  /** The keys of a row share its whole width. */
  isWide?: true;
  /** The script runs in columns, so its letters are turned on the keys. */
  isTurned?: boolean;
}

/** Rules in which a keyboard differs from most. */
export interface KeyRules {
  /** Joins a new key to those already typed; without it the key is added at the end. */
  join?: (buffer: string, key: string) => string;
  /** The variants of a letter: offered while it stands at the end, and when its key is held. */
  variants?: Keys['variants'];
  /** Text that follows every candidate. */
  after?: string;
  /** `confirm` leaves typed keys without a match where they are. */
  keepsUnmatched?: true;
}

/** One candidate keyboard: typed keys are looked up in a table of the content store. */
export interface KeyboardSettings<Table extends object = object> extends KeyRules, Keys {
  file: string;
  /** Makes the table from a text file or from JSON; without it the JSON itself is the table. */
  read?: { text: (body: string) => Table } | { json: (body: never) => Table };
  /** The key of the table's copy on the device; without it each keyboard fetches its own. */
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
   * Prepares the table; returns the function that gives the candidates for what was typed, best
   * first. `isSettled`: the last letter is to stay as it is.
   */
  lookupIn: (table: Table) => (buffer: string, isSettled?: boolean) => string[];
}

export const LETTERS = [
  [...'qwertyuiop'],
  [...'asdfghjkl'],
  ['clear', ...'zxcvbnm', 'delete'],
] as const;

/** Lets the engine treat all keyboards alike, although each has a table of its own type. */
export const keyboard = <Table extends object>(settings: KeyboardSettings<Table>) =>
  settings as unknown as KeyboardSettings;
