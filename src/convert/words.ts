import { longest, walk, type Step } from '@/text/convert';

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
  /** A word with a capital that the table doesn't know is a name: no words are sought in it. */
  keepsNames?: boolean;
}

const LETTER = /[\p{L}\p{M}]/u;
/** Where a name may begin: "Fatih" and "O’Neill", but not "WATER". */
const NAME = /^\p{Lu}(?!\p{Lu})/u;

/** Lets a step write a name whole, or not at all. */
const namesWhole =
  <T>(step: Step<T>): Step<T> =>
  (characters, at) => {
    const hit = step(characters, at);
    let end = at + (hit?.length ?? 0);
    const isBegun = LETTER.test(characters[at - 1] ?? '');
    const isName = !isBegun && NAME.test(characters.slice(at, at + 2).join(''));
    if (!isName || !LETTER.test(characters[end] ?? '')) return hit;
    while (LETTER.test(characters[end] ?? '')) end++;
    return { length: end - at };
  };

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
  const { joint = '', keepsBlanks, asListed, keepsNames } = rules;
  const words = Object.entries(table)
    .map(([word, forms]) => ({ word, forms: [forms].flat().filter(Boolean) }))
    .filter(({ word, forms }) => word && forms.length > 0);
  const known = new Map(words.map((entry) => [entry.word.toLowerCase(), entry]));
  const find = longest(known, (letter) => (letter === '’' ? "'" : letter.toLowerCase()));
  const steps = [keepsNames ? namesWhole(find) : find];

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
