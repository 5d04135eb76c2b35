import { getCurrentLanguage } from '@/i18n';
import { firstMeanings, meaningsIn, separatorIn, withoutRemarks } from '@/text/senses';
import { CHINESE, repeatsWord, tell, type Told } from '@/vocabulary/meanings';
import { scriptOf, type LevelWord } from './units';
import { meaningsOf } from './words';

const HAN = /\p{Script=Han}/u;

const wholeMeaning = ({ hanzi, translation }: LevelWord, reader: string): Told =>
  tell(String(hanzi ?? ''), { english: translation }, reader);

/** What a word means, in the reader's language. */
export function toldMeaning(word: LevelWord, study: string, reader = getCurrentLanguage()): Told {
  const told = wholeMeaning(word, reader);
  const script = scriptOf(word, study);
  if (!repeatsWord(told, script)) return told;
  // Whoever learns what he writes himself would only see the word again.
  const others = meaningsIn(told.text).filter((meaning) => withoutRemarks(meaning) !== script);
  if (others.length === 0) return wholeMeaning(word, 'en');
  return { ...told, text: others.join(separatorIn(told.text)) };
}

/** The words with what they are asked by, for somebody who reads another language than Chinese. */
export function tellWords(
  words: readonly LevelWord[],
  study: string,
  reader = getCurrentLanguage(),
): LevelWord[] {
  return words.map((word) => {
    // A character that its reader writes himself is asked for by its sound.
    const hasSound = word.pinyin && HAN.test(scriptOf(word, study));
    const { text, language } = hasSound
      ? wholeMeaning(word, reader)
      : toldMeaning(word, study, reader);
    if (language === CHINESE) return word;
    const all = meaningsOf(word).map((meaning) => tell(meaning, {}, reader).text);
    return { ...word, told: firstMeanings(text), toldIn: language, toldSenses: [text, ...all] };
  });
}
