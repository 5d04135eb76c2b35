/** One candidate keyboard: typed letters are looked up in a table of the content store. */
export interface KeyboardSettings {
  file: string;
  /** Where the table is kept on the device. */
  copyKey: string;
  /** Text key of what a failed load says. */
  failure: string;
  /** The candidates' font family. */
  face: string;
  perPage: number;
  /** Prepares the table; the function gives the candidates of typed letters, best first. */
  lookupIn: (table: object) => (buffer: string) => string[];
}
