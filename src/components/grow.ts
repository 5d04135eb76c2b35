import type { ObjectDirective } from 'vue';

function fit(field: HTMLTextAreaElement): void {
  if (CSS.supports('field-sizing', 'content')) return;
  field.style.blockSize = '';
  if (field.scrollHeight > field.clientHeight) field.style.blockSize = `${field.scrollHeight}px`;
}

/** Lets a field grow with its text, as `field-sizing: content` does, in browsers that don't know it. */
export const vGrow: ObjectDirective<HTMLTextAreaElement> = { mounted: fit, updated: fit };
