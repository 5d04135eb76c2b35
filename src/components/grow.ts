import type { ObjectDirective } from 'vue';

/** Measuring a book at each key would take too long; it is higher than any field anyway. */
const LONGEST = 5000;

function fit(field: HTMLTextAreaElement): void {
  if (CSS.supports('field-sizing', 'content') || field.value.length > LONGEST) return;
  // The field is low for a moment: what lies around it mustn't move, or a list beside it scrolls.
  const around = field.parentElement;
  if (around) around.style.blockSize = `${around.offsetHeight}px`;
  field.style.blockSize = '';
  if (field.scrollHeight > field.clientHeight) field.style.blockSize = `${field.scrollHeight}px`;
  if (around) around.style.blockSize = '';
}

/** Lets a field grow with its text, as `field-sizing: content` does, in browsers that don't know it. */
export const vGrow: ObjectDirective<HTMLTextAreaElement> = { mounted: fit, updated: fit };
