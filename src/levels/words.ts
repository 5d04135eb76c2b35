import { scriptOf, type LevelWord } from './units';

const plain = (text: unknown): string =>
  String(text ?? '')
    .replace(/[(（][^)）]*[)）]/g, '')
    .trim();

/** Everything that a word can mean, in Chinese, without what is told in brackets. */
export const meaningsOf = ({ hanzi, meaning, definition }: LevelWord): string[] =>
  [hanzi, meaning, definition]
    .flatMap((text) => plain(text).split(/[；;؛、，,。/]/))
    .map((text) => text.trim())
    .filter(Boolean);

/** The texts that a field lists. */
export const partsOf = (text: unknown): string[] => meaningsOf({ hanzi: String(text ?? '') });

/**
 * What a word is asked with: its meaning, or its reading where it is written as in Chinese and asked
 * of somebody who reads that.
 */
export function clueOf(word: LevelWord, language: string): string {
  if (word.told) return word.told;
  const isChinese = meaningsOf(word).includes(scriptOf(word, language));
  return String((isChinese && word.pinyin) || word.hanzi || '').trim();
}

/** What one script form stands for, in all of its words. */
export interface Sign {
  /** Its letters, readings and meanings, those in English too. */
  names: Set<string>;
  meanings: Set<string>;
}

/** Gives the function that finds a word's sign; a sign learns from each word that is asked for. */
export function signFinder(language: string) {
  const signs = new Map<string, Sign>();

  return function signOf(word: LevelWord): Sign {
    const character = scriptOf(word, language);
    const sign = signs.get(character) ?? { names: new Set(), meanings: new Set() };
    signs.set(character, sign);
    const meanings = meaningsOf(word);
    const others = [character, word.pinyin, word.translation, word.told].flatMap(partsOf);
    for (const meaning of meanings) sign.meanings.add(meaning);
    for (const name of [clueOf(word, language), ...meanings, ...others]) {
      if (name) sign.names.add(name.toLowerCase());
    }
    return sign;
  };
}

/**
 * One word could answer for the other, so they never stand together among the answers. A rooster is
 * a chicken too: in Chinese it ends with it.
 */
export function areMistakable(one: Sign, other: Sign): boolean {
  if (one === other || [...one.names].some((name) => other.names.has(name))) return true;
  const others = [...other.meanings];
  return [...one.meanings].some((meaning) =>
    others.some((text) => meaning.endsWith(text) || text.endsWith(meaning)),
  );
}
