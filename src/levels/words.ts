import { simplified } from '@/text/hanzi';
import { firstMeanings, meaningsIn, withoutRemarks, wordsIn } from '@/text/senses';
import near from './near.json';
import { scriptOf, type LevelWord } from './units';

const plain = (text: unknown): string => withoutRemarks(String(text ?? ''));

/** Everything that a word can mean, in Chinese, without what is told in brackets. */
export const meaningsOf = ({ hanzi, meaning, definition }: LevelWord): string[] =>
  [hanzi, meaning, definition].flatMap((text) => wordsIn(plain(text)));

/** The texts that a field lists. */
export const listedIn = (text: unknown): string[] => meaningsOf({ hanzi: String(text ?? '') });

/**
 * What a word is asked with: its meaning, or its reading where it is written as in Chinese and asked
 * of somebody who reads that.
 */
export function clueOf(word: LevelWord, language: string): string {
  const senses = word.told ? meaningsIn(word.told) : meaningsOf(word);
  const isKnown = senses.map(simplified).includes(simplified(scriptOf(word, language)));
  return (isKnown && word.pinyin) || word.told || firstMeanings(String(word.hanzi ?? '').trim());
}

/** What one script form stands for, in all of its words. */
export interface Sign {
  /** Its letters, readings and meanings, those in English too. */
  names: Set<string>;
  /** In Chinese. */
  meanings: Set<string>;
  /** In the reader's language, if that is another one. */
  told: Set<string>;
}

/** Gives the function that finds a word's sign; a sign learns from each word that is asked for. */
export function signFinder(language: string) {
  const signs = new Map<string, Sign>();

  return function signOf(word: LevelWord): Sign {
    const character = scriptOf(word, language);
    const sign = signs.get(character) ?? {
      names: new Set(),
      meanings: new Set(),
      told: new Set(),
    };
    signs.set(character, sign);
    const meanings = meaningsOf(word);
    const others = [character, word.pinyin, word.translation].flatMap(listedIn);
    for (const sense of (word.toldSenses ?? []).flatMap((text) => meaningsIn(plain(text)))) {
      sign.told.add(sense.toLowerCase());
    }
    for (const meaning of meanings) sign.meanings.add(meaning);
    for (const name of [clueOf(word, language), ...meanings, ...others]) {
      if (name) sign.names.add(name.toLowerCase());
    }
    return sign;
  };
}

/** Meanings that a learner may take for each other in one language or another. */
const nearTo = new Map<string, Set<string>>();
for (const group of near) {
  for (const meaning of group) {
    nearTo.set(meaning, new Set([...(nearTo.get(meaning) ?? []), ...group]));
  }
}

/** In Chinese a rooster is a chicken too: it ends with it. */
const areNear = (one: string, other: string): boolean =>
  one.endsWith(other) || other.endsWith(one) || Boolean(nearTo.get(one)?.has(other));

/** These write no blanks between words. */
const UNPARTED =
  /[\p{Script=Han}\p{Script=Kana}\p{Script=Hira}\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Mymr}\p{Script=Tibt}]/u;

/** Whether a text is part of another one: "to go" of "to go out". */
function isWithin(part: string, text: string): boolean {
  if (UNPARTED.test(part)) return text.includes(part);
  return ` ${text} `.includes(` ${part.replace(/^to /, '')} `);
}

const someOf = <T>(ones: Iterable<T>, others: Iterable<T>, test: (one: T, other: T) => boolean) => {
  const list = [...others];
  return [...ones].some((one) => list.some((other) => test(one, other)));
};

/** One word could answer for the other, so they never stand together among the answers. */
export const areMistakable = (one: Sign, other: Sign): boolean =>
  one === other ||
  [...one.names].some((name) => other.names.has(name)) ||
  someOf(one.meanings, other.meanings, areNear) ||
  someOf(one.told, other.told, (a, b) => isWithin(a, b) || isWithin(b, a));
