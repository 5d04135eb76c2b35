/** A longer text is no reading, and would make a pattern that takes seconds, or none at all. */
const LONGEST = 100;

/** Letters and tone numbers, as they stand in plain texts. */
const READING = /^(?!.*\p{Script=Han})\p{L}[\p{L}\d]*(?: +[\p{L}\d]+)*$/u;

/** The pattern between two signs of a query: tone numbers and blanks that weren't typed. */
function between(before: string, sign: string): string {
  if (/\d/.test(sign)) return '';
  return /\d/.test(before) ? '\\d*\\s*' : '(?:\\d+\\s*)?';
}

/**
 * Finds a reading in plain texts that was typed without its tone numbers, or without the blanks behind
 * them: "nei hou", "neihou" and "nei5hou2" for "nei5 hou2". Undefined where no reading was typed.
 */
export function soundOf(sought: string): RegExp | undefined {
  if (sought.length < 2 || sought.length > LONGEST || !READING.test(sought)) return undefined;
  const syllables = sought.split(/ +/).map((syllable) =>
    Array.from(syllable)
      .map((sign, place, signs) => (place ? between(signs[place - 1] as string, sign) : '') + sign)
      .join(''),
  );
  return new RegExp(`(?<![a-z])${syllables.join('(?:\\d+\\s*|\\s+)')}\\d*`, 'g');
}
