import { promiseTimeout } from '@vueuse/core';
import type { Search } from '@/languages/dictionary';
import { columnsOf } from '@/languages/word';
import { loadHanzi, placeOf } from '@/text/hanzi';
import { ranked } from '@/text/ranked';
import { first, type Row } from '@/text/record';
import { searchableTexts } from '@/text/search';
import { alsoByMeaning } from '@/vocabulary/findByMeaning';
import { loadPinyin } from '@/vocabulary/pinyin';
import type { CardSet } from './cardSets';

export const textOf = (card: Row, { about }: CardSet, field: string): string =>
  first(card, columnsOf(about, field));

const order = new Intl.Collator('vi', { numeric: true });

/** Cards with the fields that their set works out. */
export function toCards(rows: readonly Row[], { about, each }: CardSet): Row[] {
  const single = each
    ? rows.flatMap((row) =>
        Array.from(first(row, [each]).replace(/\s/g, ''), (sign) => ({ ...row, [each]: sign })),
      )
    : rows;
  return single.map((row) => (about.derive ? { ...row, ...about.derive(row) } : row));
}

/** Cards in the order of their headings; a search keeps the file's own, in which the common come first. */
export function byHeading(cards: readonly Row[], { groupOf }: CardSet): readonly Row[] {
  if (!groupOf) return cards;
  const headings = new Map(cards.map((card) => [card, groupOf(card)]));
  return [...cards].sort((one, other) =>
    order.compare(headings.get(one) ?? '', headings.get(other) ?? ''),
  );
}

/** Milliseconds; without the readings of Chinese characters all else is found. */
const PATIENCE = 1500;

/** Prepares the cards of a set for searching, as the words of a dictionary are. */
export async function searchIn(cards: readonly Row[], set: CardSet): Promise<Search> {
  const { about, search, hanzi, isDictionary } = set;
  await loadHanzi();
  const sought = isDictionary ? ranked(cards, (card) => placeOf(textOf(card, set, 'word'))) : cards;
  const pinyinOf = hanzi && (await Promise.race([loadPinyin(), promiseTimeout(PATIENCE)]));
  const find = await searchableTexts(sought, (card) => {
    const texts = search.map((field) => textOf(card, set, field));
    if (pinyinOf) texts.push(pinyinOf(textOf(card, set, hanzi)).replaceAll(' ', '\n'));
    return texts.join('\n');
  });
  return isDictionary ? find : alsoByMeaning(find, sought, about);
}

/** A line of the grid: a heading, or the cards beside each other. */
export type GridRow = { heading: string } | { cells: readonly Row[] };

/** Lays cells beside each other. */
export const inLines = <T>(cells: readonly T[], columns: number): { cells: readonly T[] }[] =>
  Array.from({ length: Math.ceil(cells.length / columns) }, (_, line) => ({
    cells: cells.slice(line * columns, (line + 1) * columns),
  }));

/**
 * Parts cards into lines under headings: numbers first, in their order. A set without headings of its
 * own has one for all cards.
 */
export function gridRows(
  cards: readonly Row[],
  { groupOf }: CardSet,
  columns: number,
  all = '',
): GridRow[] {
  const groups = new Map<string, Row[]>();
  for (const card of cards) {
    const name = groupOf?.(card) ?? all;
    const group = groups.get(name);
    if (group) group.push(card);
    else groups.set(name, [card]);
  }
  const isNumber = (name: string) => /^\d+$/.test(name);
  const names = [...groups.keys()];
  const ordered = [
    ...names.filter(isNumber).sort((one, other) => Number(one) - Number(other)),
    ...names.filter((name) => !isNumber(name)),
  ];
  return ordered.flatMap((name): GridRow[] => {
    const group = groups.get(name) ?? [];
    const lines = inLines(group, columns);
    return name ? [{ heading: name }, ...lines] : lines;
  });
}
