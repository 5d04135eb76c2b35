import { expect, it } from 'vitest';
import type { LevelWord } from './units';
import { generateGameItems, selectItem, type GameItem } from './matching';

const word = (character: string, hanzi: string, pinyin?: string): LevelWord => ({
  character,
  hanzi,
  pinyin,
});

const translated = (character: string, hanzi: string, text: string): LevelWord => ({
  ...word(character, hanzi),
  translated: text,
  translatedSenses: [text],
});

it.each([
  ['more words than the board has room for', [...'abcdef'].map((c) => word(c, `${c}意`)), 4],
  ['fewer', [word('a', '一'), word('b', '二')], 2],
  ['two of one meaning', [word('a', '是；对'), word('b', '对'), word('c', '二')], 2],
  ['two of nearly one meaning', [word('a', '翅膀'), word('b', '羽毛'), word('c', '二')], 2],
  [
    'one that also means the other',
    [
      { ...translated('a', '手', 'hand'), translatedSenses: ['hand', 'head'] },
      translated('b', '头', 'head'),
    ],
    1,
  ],
  ['two that look alike', [word('a', '一'), word('a', '二')], 1],
  ['two that are asked for by the same sound', [word('我', '我', 'ŋo'), word('鹅', '鹅', 'ŋo')], 1],
  ['one without its Chinese side', [word('a', ''), word('b', '二')], 1],
  ['none', [], 0],
])('%s: no two pairs on the board can be confused', (_, words, pairs) => {
  for (let round = 0; round < 20; round++) {
    const items = generateGameItems(words, 'nushu');
    expect(items).toHaveLength(2 * pairs);
    expect(new Set(items.map(({ text }) => text)).size).toBe(2 * pairs);
    expect(new Set(items.map(({ id }) => id)).size).toBe(2 * pairs);
  }
});

/** Taps the tiles in turn, and returns the state of each tile. */
function tap(...ids: string[]): string {
  const items = generateGameItems([word('a', '一'), word('b', '二')], 'nushu');
  const find = (id: string) => items.find((item) => item.id === id) as GameItem;
  for (const id of ids) selectItem(items, find(id));
  const stateOf = ({ selected, matched, wrong }: GameItem) =>
    `${selected ? 'selected' : ''}${matched ? 'matched' : ''}${wrong ? 'wrong' : ''}`;
  return ['char_0', 'hanzi_0', 'char_1', 'hanzi_1'].map((id) => stateOf(find(id))).join(',');
}

it.each([
  [['char_0'], 'selected,,,'],
  [['char_0', 'char_0'], 'selected,,,'],
  [['char_0', 'hanzi_0'], 'matched,matched,,'],
  [['hanzi_0', 'hanzi_1'], ',wrong,,wrong'],
  [['char_0', 'hanzi_1', 'char_1'], 'wrong,,selected,wrong'],
  [['char_0', 'hanzi_0', 'char_0', 'char_1'], 'matched,matched,selected,'],
])('after taps on %j the tiles are %s', (ids, states) => {
  expect(tap(...ids)).toBe(states);
});
