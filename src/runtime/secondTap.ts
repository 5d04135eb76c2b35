const DOUBLE_TAP = 300;

/**
 * Ignores taps for a moment, so that the second tap of a double tap doesn't hit what the first has
 * opened.
 */
export function ignoreSecondTap(): void {
  document.body.animate({ pointerEvents: ['none', 'none'] }, DOUBLE_TAP);
}
