const SENSE = /\s*([❶-❿①-⑳]|\d+\.(?!\d)|\(\d+\))/g;
/** The second looks like the first on a phone and is the Suzhou numeral one. */
const BORDER = /[|\u3021]/;

export const sensesOf = (text: string): string[] =>
  text.split(BORDER).flatMap((sense) => sense.trim() || []);

/** Numbers the senses that only a line parts, each on a line of its own. */
export function numberedSenses(text: string): string {
  const senses = sensesOf(text);
  return senses.length > 1
    ? senses.map((sense, index) => `${index + 1}. ${sense}`).join('\n')
    : text;
}

/** Also begins a line at each mark that a sense brings along: ❶, "2." or "(3)". */
export const senseLines = (text: string): string =>
  sensesOf(text).length > 1
    ? numberedSenses(text)
    : text.replace(BORDER, '').replace(SENSE, '\n$1').trim();
