import type { Directive } from 'vue';

/** Longer than a browser takes from the end of a press to its click. */
const CLICK_FOLLOWS = 50;

interface Key extends HTMLElement {
  press?: () => void;
  stopListening?: () => void;
}

/**
 * Runs when a finger comes down, since browsers send no click while another one is down too. A click
 * without a press before it comes from a keyboard or a screen reader. `v-press:release` waits for the
 * click: what lies below a key that goes away must not get it.
 */
export const vPress: Directive<Key, () => void> = {
  mounted(key, { value, arg }) {
    key.press = value;
    const listening = new AbortController();
    const on = (name: string, listener: (event: Event) => void) =>
      key.addEventListener(name, listener, { signal: listening.signal });
    key.stopListening = () => listening.abort();
    if (arg === 'release') return on('click', () => key.press?.());

    let wasPressed = false;
    let forgetting: ReturnType<typeof setTimeout> | undefined;
    const forget = () => {
      forgetting = setTimeout(() => (wasPressed = false), CLICK_FOLLOWS);
    };

    on('pointerdown', (event) => {
      if ((event as PointerEvent).button !== 0) return;
      clearTimeout(forgetting);
      wasPressed = true;
      key.press?.();
    });
    on('pointerup', forget);
    on('pointercancel', forget);
    on('pointerleave', forget);
    on('click', () => {
      if (!wasPressed) key.press?.();
      wasPressed = false;
    });
  },
  updated(key, { value }) {
    key.press = value;
  },
  unmounted: (key) => key.stopListening?.(),
};
