import { columnsOf } from '@/languages/word';
import { withoutMarks } from '@/text/plain';
import { ranked } from '@/text/ranked';
import { first, type Row } from '@/text/record';
import type { CardSet } from './cardSets';

export const textOf = (card: Row, { about }: CardSet, field: string): string =>
  first(card, columnsOf(about, field));

const order = new Intl.Collator('vi', { numeric: true });

/** Cards with the fields that their set works out, in the order of their headings. */
export function toCards(rows: readonly Row[], { about, groupOf }: CardSet): Row[] {
  const cards = rows.map((row) => (about.derive ? { ...row, ...about.derive(row) } : row));
  if (!groupOf) return cards;
  const headings = new Map(cards.map((card) => [card, groupOf(card)]));
  return cards.sort((one, other) =>
    order.compare(headings.get(one) ?? '', headings.get(other) ?? ''),
  );
}

/** Finds cards: those that are what was typed come before those that only hold it. */
export function searchIn(cards: readonly Row[], set: CardSet): (query: string) => readonly Row[] {
  const readTexts = (change = (text: string) => text) =>
    cards.map((card) =>
      set.search.map((field) => change(textOf(card, set, field).toLowerCase())).join('\n'),
    );
  const texts = readTexts();
  let plainTexts: string[] | undefined;
  return (typed) => {
    const query = typed.trim().toLowerCase();
    if (!query) return cards;
    // Whoever types without marks means the letters with them too.
    const isPlain = /^[a-z ]+$/.test(query);
    const searched = isPlain ? (plainTexts ??= readTexts(withoutMarks)) : texts;
    return ranked(cards, (_, place) => {
      const text = searched[place] ?? '';
      if (!text.includes(query)) return undefined;
      return text.split(/[\n;；,，] */).includes(query) ? 0 : 1;
    });
  };
}

/** A line of the grid: a heading, or the cards beside each other. */
export type GridRow = { heading: string } | { cells: readonly Row[] };

/** Lays cells beside each other. */
export const inLines = <T>(cells: readonly T[], columns: number): { cells: readonly T[] }[] =>
  Array.from({ length: Math.ceil(cells.length / columns) }, (_, line) => ({
    cells: cells.slice(line * columns, (line + 1) * columns),
  }));

/** Parts cards into lines, under headings where the set has them: numbers first, in their order. */
export function gridRows(cards: readonly Row[], { groupOf }: CardSet, columns: number): GridRow[] {
  const groups = new Map<string, Row[]>();
  for (const card of cards) {
    const name = groupOf?.(card) ?? '';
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
