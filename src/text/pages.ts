/** The marks that end a sentence; a full stop within a number doesn't. */
export const SENTENCE_END = /(?:[。！？!?]|\.(?!\d))+/g;

// Marks within a tag end no sentence; closing quotes belong to the sentence before them.
const SENTENCE = new RegExp(
  String.raw`(?:<\/?[a-z][^>]*>|\.(?=\d)|[^。！？.!?])*(?:${SENTENCE_END.source}[”’」』）]*|$)`,
  'gi',
);

/** The sentences of a text, each with the marks that close it. */
export const splitIntoSentences = (text: string): string[] =>
  (text.match(SENTENCE) ?? []).map((sentence) => sentence.trim()).filter(Boolean);

/**
 * Cuts a text into pages of at most `budget` characters. Lines stay whole unless one is longer than
 * a page; that one is cut between its sentences.
 */
export function smartPaginate(text: string, budget: number): string[] {
  const pages: string[] = [];
  let page = '';
  let length = 0;

  function add(piece: string, joint: string) {
    if (page && length + piece.length > budget) {
      pages.push(page);
      page = '';
      length = 0;
    }
    page += page ? joint + piece : piece;
    length += piece.length;
  }

  for (const line of text.split(/\r?\n/).filter((each) => each.trim())) {
    add(line.trim(), '\n');
    if (length <= budget) continue;
    const sentences = splitIntoSentences(page);
    page = '';
    length = 0;
    for (const sentence of sentences) add(sentence, ' ');
  }
  if (page) pages.push(page);
  return pages.length > 0 || !text ? pages : [text];
}
