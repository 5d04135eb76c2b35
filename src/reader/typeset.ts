/**
 * A mark, also behind a blank, where the letter before it comes along; a sound with its tone; the
 * end of a Tibetan phrase.
 */
const MARKS = /((?:\S )?[，。！？；：、…]+|\S [）》」』】”’]+|[^\s\p{P}][ˊˇˋ˙]+|[།༔]+)/u;

/** The runs of a text: every other one is a mark, which stays with what it belongs to. */
export const typeset = (text: string): string[] => text.split(MARKS);
