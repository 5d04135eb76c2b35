let isAsked = false;

/** Asks the browser not to clear the app's storage away when the phone gets full. Some ask the user. */
export function keepStorage(): void {
  if (isAsked) return;
  isAsked = true;
  // Some browsers don't have this function, and any may refuse.
  void globalThis.navigator?.storage?.persist?.().catch(() => undefined);
}
