/** What a script keyboard tells its host, which applies it to its own text. */
export type KeyboardEvent =
  ['character-selected', string] | ['delete'] | ['clear'] | ['submit-comment', string];

export interface Pressed {
  /** The letters typed since the last candidate was taken. */
  buffer: string;
  events: KeyboardEvent[];
}

/** What a key does to the buffer and tells the host; `candidates` are those of the buffer. */
export function press(key: string, buffer: string, candidates: readonly string[]): Pressed {
  const [first] = buffer ? candidates : [];
  switch (key) {
    case 'space':
      return first ? take(first) : { buffer, events: [['character-selected', ' ']] };
    case 'newline':
      return take('\n');
    case 'delete':
      return buffer
        ? { buffer: buffer.slice(0, -1), events: [] }
        : { buffer, events: [['delete']] };
    case 'clear':
      return { buffer: '', events: [['clear']] };
    case 'confirm':
      if (first) return take(first);
      if (!buffer.trim()) return { buffer, events: [] };
      return { buffer: '', events: [['submit-comment', buffer], ['clear']] };
    default:
      return { buffer: buffer + key, events: [] };
  }
}

export const take = (text: string): Pressed => ({
  buffer: '',
  events: [['character-selected', text]],
});

const LONGEST_PIECE = 6;

/** Cuts typed letters into the longest pieces that are accepted; letters without a use are left out. */
export function segment(buffer: string, accepts: (piece: string) => boolean): string[] {
  const pieces: string[] = [];
  let start = 0;
  while (start < buffer.length) {
    let end = Math.min(start + LONGEST_PIECE, buffer.length);
    while (end > start && !accepts(buffer.slice(start, end))) end--;
    if (end > start) pieces.push(buffer.slice(start, end));
    start = Math.max(end, start + 1);
  }
  return pieces;
}
