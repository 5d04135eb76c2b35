const DOUBLE_TAP = 300;

/** Until when keys are ignored, too. */
let until = 0;

/** A key that presses a button is ignored for as long as a tap, and for as long as it is held. */
function ignoreKey(event: KeyboardEvent) {
  if (event.key !== 'Enter' && event.key !== ' ') return;
  if (!event.repeat && performance.now() >= until) {
    removeEventListener('keydown', ignoreKey, true);
  } else if (!(event.target as Element).matches('input, textarea')) {
    event.preventDefault();
    event.stopImmediatePropagation();
  }
}

/**
 * Ignores taps for a moment, so that the second tap of a double tap doesn't hit what the first has
 * opened.
 */
export function ignoreSecondTap(): void {
  document.body.animate({ pointerEvents: ['none', 'none'] }, DOUBLE_TAP);
  until = performance.now() + DOUBLE_TAP;
  addEventListener('keydown', ignoreKey, true);
}
