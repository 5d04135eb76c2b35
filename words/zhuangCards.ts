/**
 * The cards of the old Zhuang characters, from `sawndip.csv`: the commonest syllables first, with their
 * meanings where one is known.
 */
import Papa from 'papaparse';
import { split } from './maps';
import { table } from './table';

export function zhuangCards(): string {
  /** Shown for a character that no font draws: its radical, and how many strokes follow. */
  const undrawn = new Map(
    table('undrawn.csv').map(({ character, parts }) => [character, parts ?? '']),
  );
  const cards = table('sawndip.csv').flatMap(({ reading, characters, zh, en }) =>
    split(characters).map((char) => {
      const parts = undrawn.get(char) ?? '';
      const unicode = parts && `U+${char.codePointAt(0)?.toString(16).toUpperCase()}`;
      return { Headword: char, Zhuang: reading, Definition: zh, en, parts, unicode };
    }),
  );
  return `${Papa.unparse(cards, { newline: '\n' })}\n`;
}
