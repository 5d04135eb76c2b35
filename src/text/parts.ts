/** Where a text may part, the best place first: a line's end behind a mark, a line's end, a mark, a blank. */
const SEAMS = ['[^\\p{L}\\s]\\n', '\\n', '(?:[!?;。！？；，、]|[.,]\\s)', '\\s', ''];

/** Cuts a long text where it parts by itself, into parts of at most so many characters. */
export function partsOf(text: string, longest: number): string[] {
  if (text.length <= longest) return text ? [text] : [];
  const ways = SEAMS.map((seam) => `[^]{1,${longest - 2}}${seam}`);
  return text.match(new RegExp([`[^]{1,${longest}}$`, ...ways].join('|'), 'gu')) ?? [];
}

/** The lines of a text with their ends, and long lines in parts. */
export const linesOf = (text: string, longest: number): string[] =>
  text.split(/(?<=\n)/).flatMap((line) => partsOf(line, longest));
