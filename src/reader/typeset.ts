/** A word joiner: no line breaks where it stands. */
export const JOINER = '\u2060';

/**
 * Text that no line breaks: joined letters; punctuation, with the letter before it if a space parts
 * them; a syllable with its tone mark; the end of a Tibetan phrase; a Phags-pa mark with the letter
 * before it.
 */
const MARKS =
  /(\S(?:\u2060\S)+|(?:\S )?[，。！？；：、…]+|\S [）》」』】”’]+|[^\s\p{P}][ˊˇˋ˙]+|[།༔]+|\S[\uA874-\uA877]+)/u;

/**
 * Splits a text into runs: no line breaks in the second, fourth and so on. The joiners are removed,
 * so that nobody copies them.
 */
export const typeset = (text: string): string[] =>
  text.split(MARKS).map((run) => run.replaceAll(JOINER, ''));
