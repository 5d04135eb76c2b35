const popups = new Set<() => void>();

/**
 * While a popup covers the pages, or a page has something to ask first, the back button runs this
 * and the page stays. Gives the function that ends this.
 */
export function takeBackButton(close: () => void): () => void {
  popups.add(close);
  return () => void popups.delete(close);
}

/** Runs what took the back button last; false when nothing did, and the way back is free. */
export function answerBackButton(): boolean {
  const close = [...popups].at(-1);
  close?.();
  return close !== undefined;
}
