/** A piece of a text and what a table has for it; without an entry it stays as it is. */
export interface Piece<T> {
  source: string;
  entry?: T;
}

/** Says how many characters from here are one piece, or nothing. */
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

/** Characters that stay, whatever the next steps know of them. */
export const keep =
  (pattern: RegExp): Step<never> =>
  (characters, at) =>
    pattern.test(characters[at] ?? '') ? { length: 1 } : undefined;

/** The longest key of a table that begins here; `fold` makes the text's characters like the keys'. */
export function longest<T>(
  table: ReadonlyMap<string, T>,
  fold = (character: string): string => character,
): Step<T> {
  /** What longer keys begin with. */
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
      if (entry !== undefined) found = { length: end - at, entry };
      if (!beginnings.has(text)) break;
    }
    return found;
  };
}
