export interface HighlightSegment {
  text: string;
  highlight: boolean;
}

const literal = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Cuts a text into segments, so that whatever the query found in it can be marked. */
export function highlightMatch(text: unknown, query: string): HighlightSegment[] {
  const whole = String(text ?? '');
  const sought = query.trim();
  if (!whole || !sought) return [{ text: whole, highlight: false }];
  return whole
    .split(new RegExp(`(${literal(sought)})`, 'gi'))
    .map((part, place) => ({ text: part, highlight: place % 2 === 1 }))
    .filter((segment) => segment.text);
}
