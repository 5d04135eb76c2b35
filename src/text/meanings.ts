import { meaningsIn, withoutRemarks, wordsIn } from './senses';

/**
 * Chinese texts with their translations for a reader. A key lists synonyms ("父亲；爸爸"); where one of
 * them also means something else, its part of speech follows ("背；背部|名词").
 */
export type MeaningTable = Readonly<Record<string, string>>;

/** Translates a Chinese text for a reader; undefined where no translation is known. */
export type Explain = (chinese: string, partOfSpeech?: string) => string | undefined;

interface Meaning {
  text: string;
  partOfSpeech: string;
  isWhole: boolean;
}

const MOST_SENSES = 6;

/** The first sentence of a definition, without remarks. */
const tidy = (chinese: string): string => withoutRemarks(chinese).split('。')[0] ?? '';

const entry = (table: MeaningTable, key: string): string | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined;

interface Further {
  /** Chinese texts that the table lacks, each with the one in it that means the same. */
  same?: MeaningTable;
  /** Explains some texts as a whole, not their senses. */
  whole?: MeaningTable;
}

/** Makes the function that translates with a table. */
export function explainer(table: MeaningTable, { same = {}, whole = {} }: Further = {}): Explain {
  const known = new Map<string, Meaning[]>();
  const add = (chinese: string, meaning: Meaning) =>
    known.set(chinese, [...(known.get(chinese) ?? []), meaning]);
  for (const [key, text] of Object.entries(table)) {
    const [all = '', partOfSpeech = ''] = key.split('|');
    const senses = meaningsIn(all);
    add(all, { text, partOfSpeech, isWhole: true });
    if (senses.length > 1) {
      for (const sense of senses) add(sense, { text, partOfSpeech, isWhole: false });
    }
  }

  function find(chinese: string, partOfSpeech: string): string | undefined {
    const all = known.get(chinese) ?? [];
    const alike = all.filter((meaning) => meaning.partOfSpeech === partOfSpeech);
    const left = alike.length > 0 ? alike : all;
    const chief = left.find(({ isWhole }) => isWhole);
    if (chief) return chief.text;
    const texts = new Set(left.map(({ text }) => text));
    return texts.size === 1 ? [...texts][0] : undefined;
  }

  const lookUp = (chinese: string, partOfSpeech: string): string | undefined =>
    find(chinese, partOfSpeech) ??
    entry(whole, chinese) ??
    find(entry(same, chinese) ?? '', partOfSpeech);

  /** The translation of a sense, else those of the words in it that are known. */
  function explainSense(sense: string, partOfSpeech: string): string[] {
    const text = lookUp(sense, partOfSpeech);
    return text ? [text] : wordsIn(sense).flatMap((word) => lookUp(word, partOfSpeech) ?? []);
  }

  return (chinese, partOfSpeech = '') => {
    const text = lookUp(chinese.trim(), partOfSpeech) ?? lookUp(tidy(chinese), partOfSpeech);
    if (text) return text;
    const senses = meaningsIn(withoutRemarks(chinese)).map((sense) =>
      explainSense(tidy(sense), partOfSpeech),
    );
    // The first sense is the chief one: without it the others would mislead.
    if (!senses[0]?.length) return undefined;
    const texts = new Set(senses.flat().flatMap((text) => text.split('; ')));
    return [...texts].slice(0, MOST_SENSES).join('; ') + (texts.size > MOST_SENSES ? ' …' : '');
  };
}

/**
 * For readers of Chinese: translates only whole texts that a table has; all others stay as they
 * are.
 */
export const wholeTexts =
  (...tables: readonly MeaningTable[]): Explain =>
  (chinese) =>
    tables.map((table) => entry(table, chinese)).find(Boolean);
