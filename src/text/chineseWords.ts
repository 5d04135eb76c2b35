const HAN = /\p{Script=Han}/u;
/** Somebody's name, or a word that stands alone: any piece of it counts. */
const ALONE = 3;
/** Longer phrases are read in parts: the time for one grows with its square. */
const LONGEST = 200;

/** Made when it is first needed: it reads a large dictionary. */
let segmenter: Intl.Segmenter | undefined;
function wordsIn(phrase: string): string[] {
  segmenter ??= new Intl.Segmenter('zh', { granularity: 'word' });
  return Array.from(segmenter.segment(phrase), ({ segment }) => segment);
}

/**
 * Makes the function that tells whether a piece of a Chinese text is made of whole words, or lies in
 * one: 行业 isn't in 进行业务. It reads the text phrase by phrase, and each phrase once.
 */
export function wordFinder() {
  let text: readonly string[] = [];
  let from = 0;
  /** The place of each character's word in the phrase that begins at `from`. */
  let words: number[] = [];
  function read(at: number) {
    let end = (from = at);
    while (at - from < LONGEST && HAN.test(text[from - 1] ?? '')) from--;
    while (end - at < LONGEST && HAN.test(text[end] ?? '')) end++;
    const phrase = text.slice(from, end);
    words =
      phrase.length > ALONE
        ? wordsIn(phrase.join('')).flatMap((word, place) => Array.from(word, () => place))
        : phrase.map((_, place) => place);
  }
  return (characters: readonly string[], at: number, end: number): boolean => {
    if (characters !== text || at < from || end > from + words.length) {
      text = characters;
      read(at);
    }
    // All that isn't Chinese is a word of its own.
    const wordAt = (place: number) => words[place - from] ?? -2 - place;
    return (
      wordAt(at) === wordAt(end - 1) ||
      (wordAt(at) !== wordAt(at - 1) && wordAt(end - 1) !== wordAt(end))
    );
  };
}
