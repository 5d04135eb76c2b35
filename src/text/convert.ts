/** A piece of a text with its entry in a table; without one the piece stays as it is. */
export interface Piece<T> {
  source: string;
  entry?: T;
}

/** Gives the length of the piece that begins at `at`, or undefined if this step doesn't know it. */
export type Step<T> = (
  characters: readonly string[],
  at: number,
) => { length: number; entry?: T } | undefined;

/** Cuts a text into pieces: the first step that knows a place decides, else the character stays. */
export function walk<T>(text: string, steps: readonly Step<T>[]): Piece<T>[] {
  const characters = [...text];
  const pieces: Piece<T>[] = [];
  for (let at = 0; at < characters.length; at += 0) {
    let hit: ReturnType<Step<T>>;
    for (const step of steps) if ((hit = step(characters, at))) break;
    const { length, entry } = hit ?? { length: 1 };
    pieces.push({ source: characters.slice(at, at + length).join(''), entry });
    at += length;
  }
  return pieces;
}

/** Keeps matching characters as they are, so that the next steps don't convert them. */
export const keep =
  (pattern: RegExp): Step<never> =>
  (characters, at) =>
    pattern.test(characters[at] ?? '') ? { length: 1 } : undefined;

/**
 * The longest key of a table that begins here; `fold` makes the text's characters like the keys', and
 * `fits` may refuse a key of several characters at its place.
 */
export function longest<T>(
  table: ReadonlyMap<string, T>,
  fold = (character: string): string => character,
  fits = (_characters: readonly string[], _at: number, _end: number): boolean => true,
): Step<T> {
  /** The beginnings of longer keys: at any other text the search can stop. */
  const beginnings = new Set<string>();
  for (const key of table.keys()) {
    const characters = [...key];
    while (characters.pop() && characters.length > 0) beginnings.add(characters.join(''));
  }
  return (characters, at) => {
    let found: ReturnType<Step<T>>;
    let text = '';
    for (let end = at; end < characters.length;) {
      text += fold(characters[end++] ?? '');
      const entry = table.get(text);
      if (entry !== undefined && (end - at === 1 || fits(characters, at, end))) {
        found = { length: end - at, entry };
      }
      if (!beginnings.has(text)) break;
    }
    return found;
  };
}
