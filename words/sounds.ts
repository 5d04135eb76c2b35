import { readFileSync } from 'node:fs';
import { pinyin } from 'pinyin-pro';
import { at, table, type Cells } from './table';

/** The syllables of Mandarin, each with its spelling in other scripts. */
export const syllables = new Map(table('syllables.csv').map((row) => [row.pinyin ?? '', row]));

/**
 * Characters that pinyin-pro reads otherwise than usual, and words in which one changes its sound.
 */
export const readings = table('readings.csv').map(
  ({ word = '', traditional, pinyin: reading = '' }) => ({
    forms: [word, ...(traditional ? [traditional] : [])],
    reading,
  }),
);
const known = new Map(
  readings.flatMap(({ forms, reading }) => forms.map((form) => [form, reading])),
);

/** The commonest characters first, each followed by its traditional forms. */
export const characters = readFileSync(at('hanzi.txt'), 'utf8')
  .trim()
  .split(/\s+/)
  .map((forms) => [...forms]);

const TONE_MARKS = '\u0304\u0301\u030C\u0300';

export interface Sound {
  reading: string;
  /** 1 to 4, or 0 for a syllable without a tone of its own. */
  tone: number;
  /** The row of its syllable. */
  spelled: Cells;
}

export function soundOf(reading: string): Sound {
  const letters = [...reading.normalize('NFD')];
  const tone = letters.reduce((found, letter) => found || TONE_MARKS.indexOf(letter) + 1, 0);
  const syllable = letters.filter((letter) => !TONE_MARKS.includes(letter)).join('');
  const spelled = syllables.get(syllable.normalize());
  if (!spelled) throw new Error(`No such syllable: ${reading}`);
  return { reading, tone, spelled };
}

/** How each character is read in Mandarin. */
export const sounds = new Map(
  characters.flatMap(([character = '', ...forms]) => {
    const reading = known.get(character) ?? pinyin(character, { toneSandhi: false });
    return [character, ...forms].map((form) => [form, soundOf(reading)] as const);
  }),
);
