import { longest, walk } from '@/text/convert';

/** What the user wants to see of the words. */
export interface Flags {
  /** Everything that a word can be written with, in place of the usual one. */
  showAll: boolean;
  /** Each word stays, and what is written for it follows in brackets. */
  showDualText: boolean;
}

/** What a word is written with: one way, or several with the usual one first. */
export type WordTable = Readonly<Record<string, string | readonly string[]>>;

export interface WordRules {
  /** Stands between the ways to write a word when all are shown. */
  joint?: string;
  /** Blanks and line breaks stay where they are. */
  keepsBlanks?: boolean;
  /** Beside its characters a word stands as the table has it, not as it was typed. */
  asListed?: boolean;
}

/** No blank stands between characters, but words that stay in Latin letters keep theirs. */
const closeUp = (text: string) =>
  text.replace(/(\p{Script=Latin})\s+(?=\p{Script=Latin})|\s+/gu, (_, letter?: string) =>
    letter ? `${letter} ` : '',
  );

/**
 * Writes the longest words that a table knows, wherever they begin; all else stays, as does a word
 * that the table writes as itself.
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
