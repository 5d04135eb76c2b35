const DOUBLE_TAP = 300;

/** Until when taps, and the keys that press a button, are ignored. */
let until = 0;

/**
 * Ignores taps for a moment, so that the second tap of a double tap doesn't hit what the first has
 * opened.
 */
export function ignoreSecondTap(): void {
  document.body.animate({ pointerEvents: ['none', 'none'] }, DOUBLE_TAP);
  until = performance.now() + DOUBLE_TAP;
}

function isIgnored({ key, repeat, target }: KeyboardEvent): boolean {
  if (target instanceof HTMLTextAreaElement) return false;
  // A held Enter would send a form, or answer a question, again and again.
  if (key === 'Enter' && repeat) return true;
  const isPress = key === 'Enter' || key === ' ';
  return isPress && performance.now() < until && !(target instanceof HTMLInputElement);
}

/** Lets Enter and the space bar press a button once, however long or hastily they are pressed. */
export function watchKeys(): void {
  const ignore = (event: KeyboardEvent) => {
    if (!isIgnored(event)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener('keydown', ignore, true);
}
