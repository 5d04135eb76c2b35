/**
 * Places to cut a text, the best first: a line's end behind a mark, a line's end, a mark, a blank.
 */
const SEAMS = ['[^\\p{L}\\s]\\n', '\\n', '(?:[!?;。！？；，、]|[.,]\\s)', '\\s', ''];

/** Cuts a text at such places into parts of at most `longest` characters. */
export function partsOf(text: string, longest: number): string[] {
  if (text.length <= longest) return text ? [text] : [];
  const ways = SEAMS.map((seam) => `[^]{1,${longest - 2}}${seam}`);
  return text.match(new RegExp([`[^]{1,${longest}}$`, ...ways].join('|'), 'gu')) ?? [];
}

/** The lines of a text with their ends, and long lines in parts. */
export const linesOf = (text: string, longest: number): string[] =>
  text.split(/(?<=\n)/).flatMap((line) => partsOf(line, longest));
