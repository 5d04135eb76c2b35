import { onKeyStroke, useCurrentElement } from '@vueuse/core';

/** Listens for keys while nothing covers the calling component: no other page, and no question. */
export function onPageKey(keys: string[], handler: (event: KeyboardEvent) => void): void {
  const element = useCurrentElement<HTMLElement>();
  onKeyStroke(keys, (event) => {
    const isInFront = element.value?.offsetParent && !element.value.closest('[inert]');
    if (isInFront) handler(event);
  });
}
