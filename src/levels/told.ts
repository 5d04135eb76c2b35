import { CHINESE, repeatsWord, tell, type Told } from '@/vocabulary/meanings';
import { scriptOf, type LevelWord } from './units';

const HAN = /\p{Script=Han}/u;

/** What a word means, in the reader's language. */
export function toldMeaning(word: LevelWord, language: string): Told {
  const chinese = String(word.hanzi ?? '');
  const known = { english: word.translation };
  const told = tell(chinese, known);
  const script = scriptOf(word, language);
  if (!repeatsWord(told, script)) return told;
  // Whoever learns his own language would only see the word again.
  return HAN.test(script) ? { text: chinese, language: CHINESE } : tell(chinese, known, 'en');
}

/** The words with what they mean to somebody who reads another language than Chinese. */
export const tellWords = (words: readonly LevelWord[], study: string): LevelWord[] =>
  words.map((word) => {
    const { text, language } = toldMeaning(word, study);
    return language === CHINESE ? word : { ...word, told: text };
  });
