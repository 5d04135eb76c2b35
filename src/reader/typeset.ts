/** Stands between letters that no line may part. */
export const JOINER = '\u2060';

/**
 * Joined letters; a mark, also behind a blank, where the letter before it comes along; a sound with
 * its tone; the end of a Tibetan phrase.
 */
const MARKS =
  /(\S(?:\u2060\S)+|(?:\S )?[，。！？；：、…]+|\S [）》」』】”’]+|[^\s\p{P}][ˊˇˋ˙]+|[།༔]+)/u;

/**
 * The runs of a text: every other one is a mark, which stays with what it belongs to, or what was
 * joined. The joiners themselves are gone, so that nobody copies them.
 */
export const typeset = (text: string): string[] =>
  text.split(MARKS).map((run) => run.replaceAll(JOINER, ''));
