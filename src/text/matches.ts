/** Whether a query, blank or not, stands in one of the texts, in capitals or not. */
export function matches(query: string, texts: readonly (string | undefined)[]): boolean {
  const sought = query.trim().toLowerCase();
  return !sought || texts.some((text) => text?.toLowerCase().includes(sought));
}
