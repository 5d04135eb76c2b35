export interface HighlightSegment {
  text: string;
  highlight: boolean;
}

const literal = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Cuts a text where the pattern that is made of the query matches. */
function cut(text: unknown, query: string, patternOf: (sought: string) => string) {
  const whole = String(text ?? '');
  const sought = query.trim();
  if (!whole || !sought) return [{ text: whole, highlight: false }];
  return whole
    .split(new RegExp(patternOf(literal(sought)), 'gi'))
    .map((part, place) => ({ text: part, highlight: place % 2 === 1 }))
    .filter((segment) => segment.text);
}

/** Cuts a text into segments, so that whatever the query found in it can be marked. */
export const highlightMatch = (text: unknown, query: string): HighlightSegment[] =>
  cut(text, query, (sought) => `(${sought})`);

const HAN = '[\\u4E00-\\u9FFF]';
const HAN_OR_HANGUL = /[\u4E00-\u9FFF\uAC00-\uD7AF]/;

/**
 * Marks Han and Hangul wherever they stand, in one segment where hits touch; a query in letters only
 * where the text begins or a Han character ends.
 */
export const highlightMatchCjk = (text: unknown, query: string): HighlightSegment[] =>
  cut(text, query, (sought) =>
    HAN_OR_HANGUL.test(sought) ? `((?:${sought})+)` : `(?<=^|${HAN})(${sought})`,
  );
