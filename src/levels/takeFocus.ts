import type { ObjectDirective } from 'vue';

/**
 * Focuses a new element when the focused one has gone, so that keyboard and screen reader go on
 * from here.
 */
export const vTakeFocus: ObjectDirective<HTMLElement> = {
  mounted(element) {
    if (document.activeElement === document.body) element.focus({ preventScroll: true });
  },
};
