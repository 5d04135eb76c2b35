/** The sentences of a text; "" parts two paragraphs. */
export const sentencesOf = (text: string): string[] =>
  text
    .replace(/<[^>]*>/g, '')
    .trim()
    .split(/\n\s*\n/)
    .flatMap((paragraph, index) => [
      ...(index > 0 ? [''] : []),
      ...(paragraph.match(/[^。！？；\n]+[。！？；”’」』]*/g) ?? []).map((part) => part.trim()),
    ]);
