import { getCurrentLanguage } from '@/i18n';
import { firstMeanings, meaningsIn, separatorIn, withoutRemarks } from '@/text/senses';
import { CHINESE, repeatsWord, translate, type Translation } from '@/vocabulary/meanings';
import { scriptOf, type LevelWord } from './units';
import { meaningsOf } from './words';

const HAN = /\p{Script=Han}/u;

const wholeMeaning = ({ hanzi, translation }: LevelWord, reader: string): Translation =>
  translate(String(hanzi ?? ''), { english: translation }, reader);

/** A word's meaning in the reader's language. */
export function translatedMeaning(
  word: LevelWord,
  study: string,
  reader = getCurrentLanguage(),
): Translation {
  const translated = wholeMeaning(word, reader);
  const script = scriptOf(word, study);
  if (!repeatsWord(translated, script)) return translated;
  // The meaning repeats the word: show its other meanings, or the English one.
  const others = meaningsIn(translated.text).filter(
    (meaning) => withoutRemarks(meaning) !== script,
  );
  if (others.length === 0) return wholeMeaning(word, 'en');
  return { ...translated, text: others.join(separatorIn(translated.text)) };
}

/** Adds each word's meaning in the reader's language, unless that is Chinese; questions ask by it. */
export function translateWords(
  words: readonly LevelWord[],
  study: string,
  reader = getCurrentLanguage(),
): LevelWord[] {
  return words.map((word) => {
    // A Chinese character with a reading may have itself as its meaning: `clueOf()` then asks by
    // the reading.
    const hasSound = word.pinyin && HAN.test(scriptOf(word, study));
    const { text, language } = hasSound
      ? wholeMeaning(word, reader)
      : translatedMeaning(word, study, reader);
    if (language === CHINESE) return word;
    const all = meaningsOf(word).map((meaning) => translate(meaning, {}, reader).text);
    return {
      ...word,
      translated: firstMeanings(text),
      translatedInto: language,
      translatedSenses: [text, ...all],
    };
  });
}
