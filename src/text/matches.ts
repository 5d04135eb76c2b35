/**
 * Whether one of the texts contains the query, in capitals or not; a blank query matches always.
 */
export function matches(query: string, texts: readonly (string | undefined)[]): boolean {
  const sought = query.trim().toLowerCase();
  return !sought || texts.some((text) => text?.toLowerCase().includes(sought));
}
