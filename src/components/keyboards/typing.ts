/**
 * The listeners (for `v-on`) with which a script keyboard types into its host's text; `edit`
 * changes that text.
 */
export function typingInto(edit: (change: (text: string) => string) => void) {
  let submitted = false;
  return {
    'character-selected': (typed: string) => edit((text) => text + typed),
    delete: () => edit((text) => Array.from(text).slice(0, -1).join('')),
    'submit-comment': () => {
      submitted = true;
    },
    /** The end of typing changes no text. */
    confirm: () => {},
    /** After `submit-comment`, this event concerns only the keyboard's own letters. */
    clear: () => {
      if (!submitted) edit(() => '');
      submitted = false;
    },
  };
}
