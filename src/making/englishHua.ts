/** The Chinese writing of English words: for each one text, or one for each format. */
export type EnglishMapping = Readonly<Record<string, unknown>>;

const isFilled = (text: unknown): text is string => typeof text === 'string' && text.trim() !== '';

/** The writing in the chosen format, or in the other one if the entry lacks it. */
function writtenOf(entry: unknown, format: string): string | undefined {
  if (typeof entry !== 'object') return String(entry);
  const { ipa, zhuyin } = entry as Record<string, unknown>;
  return (format === 'zhuyin' ? [zhuyin, ipa] : [ipa, zhuyin]).find(isFilled);
}

/** Writes a word by its own entry, else by that of the longest known word with which it begins. */
function writeWord(word: string, mapping: EnglishMapping, format: string): string {
  for (let length = word.length; length > 0; length--) {
    const start = word.slice(0, length);
    const entry = Object.hasOwn(mapping, start) && mapping[start];
    if (entry) return writtenOf(entry, format) ?? word;
  }
  return word;
}

export const convertEnglishToChinese = (
  text: string,
  mapping: EnglishMapping,
  format: string,
): string =>
  text
    .toLowerCase()
    .split(/\s+/)
    .map((piece) => piece.replace(/[^a-z]/g, ''))
    .filter(Boolean)
    .map((word) => writeWord(word, mapping, format))
    .join(' ');
