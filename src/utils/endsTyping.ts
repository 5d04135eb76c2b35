/** Safari marks the Enter that ends the typing of pinyin only by this code. */
const TYPES_ON = 229;

/** Whether a pressed Enter only ends the typing of pinyin, and so sends nothing. */
export const endsTyping = ({ isComposing, keyCode }: KeyboardEvent): boolean =>
  isComposing || keyCode === TYPES_ON;
