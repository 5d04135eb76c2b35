/** Where a text may part, the best place first: a line that ends in a mark, a line, a mark or blank. */
const SEAMS = ['[^\\p{L}\\s]\\n', '\\n', '[\\p{P}\\s]', ''];

/** Cuts a long text where it parts by itself, into parts of at most so many characters. */
export function partsOf(text: string, longest: number): string[] {
  const ways = SEAMS.map((seam) => `[^]{1,${longest - 2}}${seam}`);
  return text.match(new RegExp([`[^]{1,${longest}}$`, ...ways].join('|'), 'gu')) ?? [];
}
