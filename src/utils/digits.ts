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

/**
 * Rewrites the digits of a field while somebody types, before `v-model` reads it. The cursor stays where
 * it is, so that a number can be corrected in its middle.
 */
export function typePlainDigits(event: Event): void {
  // An input method is still writing: its last event comes without this mark.
  if ((event as InputEvent).isComposing) return;
  const field = event.target as HTMLInputElement;
  const plain = withPlainDigits(field.value);
  if (plain === field.value) return;
  const place = field.selectionStart;
  const before = withPlainDigits(field.value.slice(0, place ?? 0)).length;
  field.value = plain;
  // A field for e-mail addresses has no cursor that can be set.
  if (place !== null) field.setSelectionRange(before, before);
}
