/**
 * What the cards of the Hán-Nôm characters explain, as further rows of the dictionary. They aren't among
 * our words: the cards would repeat themselves.
 */
import { readFileSync } from 'node:fs';
import type { Word } from './entry';
import { spell } from './maps';
import { at, type Cells } from './table';

const CARDS = '../content/汉喃字越南语学习/汉喃词条大全/汉喃文字典.json';

const keyOf = (character: string, reading: string) => `${character} ${spell(reading)}`;

/** A row for each reading of a character that has a meaning, unless our words have it. */
export function hannomCharacters(words: readonly Word[]): object[] {
  const known = new Set(words.map(({ word, reading }) => keyOf(word, reading)));
  const cards = JSON.parse(readFileSync(at(CARDS), 'utf8')) as Cells[];
  return cards.flatMap((card) => {
    const { 汉喃字: character = '' } = card;
    return Object.keys(card).flatMap((column) => {
      if (!/^读音\d+$/.test(column)) return [];
      const reading = card[column] ?? '';
      const told = (what: string) => card[`${column}（${what}）`] ?? '';
      const meaning = told('释义');
      if (!/\p{Script=Han}/u.test(meaning) || known.has(keyOf(character, reading))) return [];
      const forOthers = told('*');
      const vi = forOthers && told('vi');
      return [{ character, pinyin: reading, meaning, vi, '*': forOthers }];
    });
  });
}
