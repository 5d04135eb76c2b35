// @vitest-environment jsdom
import { beforeAll, describe, expect, it, vi } from 'vitest';
import { storage } from '@/platform/storage';
import { CARD_SETS, type CardSet } from './cardSets';
import { gridRows, searchIn, textOf, toCards } from './cards';

vi.mock('@/vocabulary/storedTables', () => ({
  loadTables: async () => ({ tables: [{ 一: 'yī', 日: 'rì', 两: 'liǎng' }], isOld: false }),
}));
beforeAll(() => storage.set('app_language', 'zh-CN'));

const set = (kind: string) => CARD_SETS.get(kind) as CardSet;

const nushu = toCards(
  [
    { nushu: 'c', pronunciations: { i5: '一' } },
    { nushu: 'b', strokes: 12, pronunciations: { na33: '两日' } },
    { nushu: 'a', strokes: 3, pronunciations: { na3: '日' } },
  ],
  set('nushu'),
);
const hannom = [
  { 汉喃字: '南', 越南语: 'nam' },
  { 汉喃字: '水', 越南语: 'đa nam' },
  { 汉喃字: '安', 越南语: 'an' },
];

const zhuang = toCards(
  [
    { Headword: '𰂡', parts: '人 + 9', Zhuang: 'de' },
    { Headword: '𭩼 帒', Zhuang: 'faexdaiq' },
  ],
  set('fangkuaizhuangzi'),
);

const kangxi = [
  { Orig: '氺', Trans: 'shuǐ\nwater' },
  { Orig: '龍', Trans: 'lóng\ndragon' },
  { Orig: '江', Trans: 'jiāng\nlarge river, waterway' },
  { Orig: '水', Trans: 'shuǐ\nwater, liquid' },
];

describe('cards', () => {
  it('stand under their strokes, and under their first letter', () => {
    const headings = (kind: string, cards: typeof nushu) =>
      gridRows(cards, set(kind), 4).flatMap((row) => ('heading' in row ? row.heading : []));
    expect(headings('nushu', nushu)).toEqual(['3', '12', '#']);
    expect(headings('hannom', hannom)).toEqual(['N', 'Đ', 'A']);
  });

  it('fill the lines of the grid', () => {
    const cards = Array.from({ length: 9 }, (_, index) => ({ Orig: `${index}` }));
    const lines = gridRows(cards, set('kangxi'), 4);
    expect(lines.map((line) => 'cells' in line && line.cells.length)).toEqual([4, 4, 1]);
  });

  it.each([
    ['nushu', nushu, '日', ['a', 'b']],
    ['nushu', nushu, '12', ['b']],
    ['nushu', nushu, 'NA3', ['a', 'b']],
    ['hannom', hannom, 'nam', ['南', '水']],
    ['nushu', nushu, 'ri', ['b', 'a']],
    ['hannom', hannom, 'x', []],
    ['kangxi', kangxi, '龙', ['龍']],
    ['kangxi', kangxi, 'water', ['水', '氺', '江']],
    ['shuishu', [{ shuiwen: '水', yinjie: 'nam³' }], 'nam3', ['水']],
    ['fangkuaizhuangzi', zhuang, '𰂡', ['人 + 9']],
    ['fangkuaizhuangzi', zhuang, 'faex', ['𭩼', '帒']],
  ])('of the set %s, %o: "%s" finds %j', async (kind, cards, query, glyphs) => {
    const found = await (await searchIn(cards, set(kind)))(query);
    expect(found.map((card) => textOf(card, set(kind), 'word'))).toEqual(glyphs);
  });
});
