import { getLanguage } from '@/languages';
import { meaningsIn, separatorIn } from '@/text/senses';
import { shuffled } from '@/utils/shuffled';
import { scriptOf, type LevelWord } from './units';
import { listedIn, signFinder, type Sign } from './words';

export type Random = () => number;

/** A word as questions show it; they never ask for a text that is empty. */
export interface Candidate {
  character: string;
  hanzi: string;
  pinyin: string;
  multipleHanzi: string;
  /** The language of `hanzi` and `multipleHanzi`, if that isn't Chinese. */
  translatedInto?: string;
  sign: Sign;
}

const MOST_MEANINGS = 6;

/**
 * Returns the function that turns words into candidates, without repeats. It adds what each word
 * means to its sign, so that later questions know it.
 */
export function candidateReader(language: string, random: Random) {
  const signOf = signFinder(language);

  function toCandidate(word: LevelWord): Candidate {
    const character = scriptOf(word, language);
    const sign = signOf(word);
    const hanzi = String(word.translated ?? word.hanzi ?? '').trim();
    const pinyin = String(word.pinyin ?? '').trim();
    const { translatedInto } = word;
    if (!getLanguage(language).severalCharacters) {
      return { character, hanzi, pinyin, multipleHanzi: '', translatedInto, sign };
    }
    const senses = word.translated ? meaningsIn(word.translated) : listedIn(hanzi);
    const parts = [...new Set(senses)].slice(0, MOST_MEANINGS);
    const separator = separatorIn(word.translated ?? '') ?? '、';
    const multipleHanzi = parts.length > 1 ? parts.join(separator) : '';
    const one = shuffled(parts, random)[0] ?? '';
    return { character, hanzi: one, pinyin: '', multipleHanzi, translatedInto, sign };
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
