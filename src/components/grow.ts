import type { ObjectDirective } from 'vue';

/** Measuring a book at each key would take too long: its field is as high as it may be. */
const LONGEST = 5000;

function fit(field: HTMLTextAreaElement): void {
  if (CSS.supports('field-sizing', 'content')) return;
  const { style, parentElement: around } = field;
  if (field.value.length > LONGEST) return void (style.blockSize = '100dvh');
  // The field is low for a moment: what lies around it mustn't move, or a list beside it scrolls.
  if (around) around.style.blockSize = `${around.offsetHeight}px`;
  style.alignSelf = 'start';
  style.blockSize = '';
  if (field.scrollHeight > field.clientHeight) style.blockSize = `${field.scrollHeight}px`;
  style.alignSelf = '';
  if (around) around.style.blockSize = '';
}

/** Lets a field grow with its text, as `field-sizing: content` does, in browsers that don't know it. */
export const vGrow: ObjectDirective<HTMLTextAreaElement> = { mounted: fit, updated: fit };
