const DOUBLE_TAP = 300;

/** What a tap has opened or uncovered doesn't take the second one of a double tap. */
export function ignoreSecondTap(): void {
  document.body.animate({ pointerEvents: ['none', 'none'] }, DOUBLE_TAP);
}
