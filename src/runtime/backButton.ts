const popups = new Set<() => void>();

/**
 * While a popup covers the pages, or a page has something to ask first, the back button runs
 * `close` and the page stays. Returns the function that ends this.
 */
export function takeBackButton(close: () => void): () => void {
  popups.add(close);
  return () => void popups.delete(close);
}

/** Runs the latest `close`; false when there is none, and the page itself may go back. */
export function answerBackButton(): boolean {
  const close = [...popups].at(-1);
  close?.();
  return close !== undefined;
}
