import { longest, walk } from '@/text/convert';

/** The user's choices for how converted words show. */
export interface Flags {
  /** Show all ways to write a word, not only the usual one. */
  showAll: boolean;
  /** Show each word with its conversion in brackets behind it. */
  showDualText: boolean;
}

/** The characters for each word: one way to write it, or several with the usual one first. */
export type WordTable = Readonly<Record<string, string | readonly string[]>>;

export interface WordRules {
  /** Text between the ways to write a word when all are shown. */
  joint?: string;
  /** Spaces and line breaks stay as they are. */
  keepsBlanks?: boolean;
  /** With `showDualText` the word shows as the table has it, not as it was typed. */
  asListed?: boolean;
}

/**
 * Removes all spaces but those between words in Latin letters. One at the end may stand between two
 * parts of a long text.
 */
const closeUp = (text: string) =>
  text.replace(/(\p{Script=Latin})\s+(?=\p{Script=Latin}|$)|\s+/gu, (_, letter?: string) =>
    letter ? `${letter} ` : '',
  );

/**
 * Returns the function that converts a text: it replaces the longest words that the table knows,
 * wherever they begin. All other text stays, as do words that the table writes as themselves.
 */
export function wordWriter(table: WordTable, rules: WordRules = {}) {
  const { joint = '', keepsBlanks, asListed } = rules;
  const words = Object.entries(table)
    .map(([word, forms]) => ({ word, forms: [forms].flat().filter(Boolean) }))
    .filter(({ word, forms }) => word && forms.length > 0);
  const known = new Map(words.map((entry) => [entry.word.toLowerCase(), entry]));
  const steps = [longest(known, (letter) => (letter === '’' ? "'" : letter.toLowerCase()))];

  return (text: string, { showAll, showDualText }: Flags): string => {
    const written = walk(keepsBlanks ? text : text.replace(/\s+/g, ' '), steps)
      .map(({ source, entry }) => {
        if (!entry || entry.forms[0] === entry.word) return source;
        const forms = showAll ? entry.forms.join(joint) : entry.forms[0];
        return showDualText ? `${asListed ? entry.word : source}(${forms})` : forms;
      })
      .join('');
    return keepsBlanks ? written : closeUp(written);
  };
}
