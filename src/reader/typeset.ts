/** A mark with the blank before it, a sound with its tone, or the end of a Tibetan phrase. */
const MARKS = /( ?[，。！？；：、…）》」』】”’]+|[^\s\p{P}][ˊˇˋ˙]+|[།༔]+)/u;

/** The runs of a text: every other one is a mark, which stays with what it belongs to. */
export const typeset = (text: string): string[] => text.split(MARKS);
