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

/** The longest key of a table that begins here; `fold` makes text and keys alike. */
export function longest<T>(
  table: ReadonlyMap<string, T>,
  fold = (text: string): string => text,
): Step<T> {
  /** By a key's first character: how long the longest of them is. */
  const most = new Map<string, number>();
  for (const key of table.keys()) {
    const [start = '', ...rest] = key;
    most.set(start, Math.max(most.get(start) ?? 0, rest.length + 1));
  }
  return (characters, at) => {
    const room = Math.min(most.get(fold(characters[at] ?? '')) ?? 0, characters.length - at);
    for (let length = room; length > 0; length--) {
      const entry = table.get(fold(characters.slice(at, at + length).join('')));
      if (entry !== undefined) return { length, entry };
    }
    return undefined;
  };
}
