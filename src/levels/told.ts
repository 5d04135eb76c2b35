import { CHINESE, tell } from '@/vocabulary/meanings';
import type { LevelWord } from './units';

/** What a word means, in the reader's language. */
export const toldMeaning = ({ hanzi, translation }: LevelWord) =>
  tell(String(hanzi ?? ''), { english: translation });

/** The words with what they mean to somebody who reads another language than Chinese. */
export const tellWords = (words: readonly LevelWord[]): LevelWord[] =>
  words.map((word) => {
    const { text, language } = toldMeaning(word);
    return language === CHINESE ? word : { ...word, told: text };
  });
