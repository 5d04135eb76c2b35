/** A mark, with the letter before a blank before it; a sound with its tone; a Tibetan phrase's end. */
const MARKS = /((?:\S )?[，。！？；：、…）》」』】”’]+|[^\s\p{P}][ˊˇˋ˙]+|[།༔]+)/u;

/** The runs of a text: every other one is a mark, which stays with what it belongs to. */
export const typeset = (text: string): string[] => text.split(MARKS);
