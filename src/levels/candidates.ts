import { shuffled } from '@/utils/shuffled';
import { scriptOf, type LevelWord } from './course';
import { meaningsOf } from './words';

export type Random = () => number;

/** A word as questions show it; a text that isn't asked for is empty. */
export interface Candidate {
  character: string;
  hanzi: string;
  pinyin: string;
  multipleHanzi: string;
  sign: Sign;
}

/** What one script form stands for, in all of its words. */
interface Sign {
  /** Its letters, readings and meanings, those in English too. */
  names: Set<string>;
  meanings: Set<string>;
}

/** Here a sign stands for several Chinese characters, asked for one by one and together. */
const GROUPED = new Set(['nushu', 'chaoxianyu']);
const MOST_MEANINGS = 6;

/** The texts that a field lists. */
export const partsOf = (text: unknown): string[] => meaningsOf({ hanzi: String(text ?? '') });

/** One word could answer for the other. A rooster is a chicken too: in Chinese it ends with it. */
export function areMistakable({ sign: one }: Candidate, { sign: other }: Candidate): boolean {
  if (one === other || [...one.names].some((name) => other.names.has(name))) return true;
  const others = [...other.meanings];
  return [...one.meanings].some((meaning) =>
    others.some((text) => meaning.endsWith(text) || text.endsWith(meaning)),
  );
}

/** Gives the function that reads words, each once; it learns from all that it has read. */
export function candidateReader(language: string, random: Random) {
  const signs = new Map<string, Sign>();

  function signOf(character: string, word: LevelWord): Sign {
    const sign = signs.get(character) ?? { names: new Set(), meanings: new Set() };
    signs.set(character, sign);
    const meanings = meaningsOf(word);
    const others = [character, word.pinyin, word.translation].flatMap(partsOf);
    for (const meaning of meanings) sign.meanings.add(meaning);
    for (const name of [...meanings, ...others]) sign.names.add(name.toLowerCase());
    return sign;
  }

  function toCandidate(word: LevelWord): Candidate {
    const character = scriptOf(word, language);
    const sign = signOf(character, word);
    const hanzi = String(word.hanzi ?? '').trim();
    const pinyin = String(word.pinyin ?? '').trim();
    if (!GROUPED.has(language)) return { character, hanzi, pinyin, multipleHanzi: '', sign };
    const parts = [...new Set(partsOf(hanzi))].slice(0, MOST_MEANINGS);
    const multipleHanzi = parts.length > 1 ? parts.join('、') : '';
    return { character, hanzi: shuffled(parts, random)[0] ?? '', pinyin: '', multipleHanzi, sign };
  }

  const known = new Map<string, Candidate>();

  function read(word: LevelWord): Candidate {
    const text = `${scriptOf(word, language)}\n${word.hanzi}`;
    const candidate = known.get(text) ?? toCandidate(word);
    known.set(text, candidate);
    return candidate;
  }

  return (words: readonly LevelWord[]): Candidate[] => [...new Set(words.map(read))];
}
