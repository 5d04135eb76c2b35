import type { ObjectDirective } from 'vue';

/** Takes the keyboard and the screen reader along when what had them is gone. */
export const vTakeFocus: ObjectDirective<HTMLElement> = {
  mounted(element) {
    if (document.activeElement === document.body) element.focus({ preventScroll: true });
  },
};
