import { shuffled } from '@/utils/shuffled';
import { scriptOf, type LevelWord } from './units';
import { areMistakable, clueOf, signFinder } from './words';

/** A tile of the board; the two tiles of a word have the same `pairId`. */
export interface GameItem {
  id: string;
  text: string;
  type: 'character' | 'hanzi';
  pairId: number;
  selected: boolean;
  matched: boolean;
  wrong: boolean;
}

const PAIRS = 4;

/** Up to four words, drawn at random, of which none can be taken for another. */
function draw(words: readonly LevelWord[], language: string): LevelWord[] {
  const signOf = signFinder(language);
  const usable = words
    .filter((word) => clueOf(word, language) && scriptOf(word, language))
    .map((word) => ({ word, sign: signOf(word) }));
  const drawn: typeof usable = [];
  for (const one of shuffled(usable)) {
    if (drawn.every((other) => !areMistakable(one.sign, other.sign))) drawn.push(one);
    if (drawn.length === PAIRS) break;
  }
  return drawn.map(({ word }) => word);
}

/** The tiles of a new board: for each word one in its script, and one with its meaning or reading. */
export function generateGameItems(words: readonly LevelWord[], language: string): GameItem[] {
  const tile = (type: GameItem['type'], pairId: number, text: string): GameItem => ({
    id: `${type === 'character' ? 'char' : 'hanzi'}_${pairId}`,
    text,
    type,
    pairId,
    selected: false,
    matched: false,
    wrong: false,
  });
  const tiles = draw(words, language).flatMap((word, pairId) => [
    tile('character', pairId, scriptOf(word, language)),
    tile('hanzi', pairId, clueOf(word, language)),
  ]);
  return shuffled(tiles);
}

/**
 * Handles a tap on a tile. The second tile is compared with the first; both are returned if they
 * are no pair.
 */
export function selectItem(items: readonly GameItem[], item: GameItem): GameItem[] {
  if (item.matched || item.selected) return [];
  const other = items.find(({ selected }) => selected);
  item.selected = !other;
  if (!other) return [];
  other.selected = false;
  const isPair = other.pairId === item.pairId;
  for (const tile of [item, other]) Object.assign(tile, { matched: isPair, wrong: !isPair });
  return isPair ? [] : [item, other];
}
