const DIGIT = /\p{Nd}/u;

/**
 * A text with its digits as computers read them, whatever script they were typed in. The ten digits
 * of a script follow each other, from its zero on.
 */
export const withPlainDigits = (text: string): string =>
  text.replace(/\p{Nd}/gu, (digit) => {
    const code = digit.codePointAt(0) as number;
    let first = code;
    while (DIGIT.test(String.fromCodePoint(first - 1))) first--;
    return String((code - first) % 10);
  });
