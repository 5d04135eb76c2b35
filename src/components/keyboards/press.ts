import type { Directive } from 'vue';

/** In milliseconds: longer than a browser takes from the end of a press to its click. */
const CLICK_FOLLOWS = 50;

/**
 * Whether a click comes from a keyboard or a screen reader. The click that follows a finger is left
 * out: it may land on another key, if the press has changed what lies below the finger.
 */
export const isKeyClick = ({ detail }: UIEvent): boolean => detail === 0;

interface Key extends HTMLElement {
  press?: () => void;
  stopListening?: () => void;
}

/**
 * Runs when a finger comes down, since browsers send no click while another finger is down too.
 * `v-press:release` waits until the finger is lifted and its click is over: if the key goes away,
 * that click must not hit what lies below.
 */
export const vPress: Directive<Key, () => void> = {
  mounted(key, { value, arg }) {
    key.press = value;
    const listening = new AbortController();
    const on = <E extends 'pointerdown' | 'pointerup' | 'click'>(
      name: E,
      listener: (event: HTMLElementEventMap[E]) => void,
    ) => key.addEventListener(name, listener, { signal: listening.signal });
    key.stopListening = () => listening.abort();
    const press = () => key.press?.();

    on('click', (event) => isKeyClick(event) && press());
    if (arg !== 'release') return on('pointerdown', ({ button }) => button === 0 && press());

    let ending: ReturnType<typeof setTimeout> | undefined;
    const end = () => {
      clearTimeout(ending);
      ending = undefined;
      press();
    };
    on('pointerup', ({ button, clientX, clientY }) => {
      const isLeft = !key.contains(document.elementFromPoint(clientX, clientY));
      if (button === 0 && !isLeft) ending = setTimeout(end, CLICK_FOLLOWS);
    });
    on('click', () => ending !== undefined && end());
  },
  updated(key, { value }) {
    key.press = value;
  },
  unmounted: (key) => key.stopListening?.(),
};
