import { scriptOf, type LevelWord } from './course';

const plain = (text: unknown): string =>
  String(text ?? '')
    .replace(/[(（][^)）]*[)）]/g, '')
    .trim();

/** Everything that a word can mean, in Chinese, without what is told in brackets. */
export const meaningsOf = ({ hanzi, meaning, definition }: LevelWord): string[] =>
  [hanzi, meaning, definition]
    .flatMap((text) => plain(text).split(/[；;、，,。/]/))
    .map((text) => text.trim())
    .filter(Boolean);

/** Nobody could tell which of the two is asked for: they look alike or share a meaning. */
export function areAlike(one: LevelWord, other: LevelWord, language: string): boolean {
  if (scriptOf(one, language) === scriptOf(other, language)) return true;
  const meanings = new Set(meaningsOf(one));
  return meaningsOf(other).some((meaning) => meanings.has(meaning));
}

/** What a word is asked with: its meaning, or its reading where it is written as in Chinese. */
export function clueOf(word: LevelWord, language: string): string {
  const isChinese = meaningsOf(word).includes(scriptOf(word, language));
  return String((isChinese && word.pinyin) || word.hanzi || '').trim();
}
