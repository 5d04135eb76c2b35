import { getCurrentLanguage } from '@/i18n';
import { readsChinese } from '@/i18n/translation';
import { columnsOf, explainsInChinese, rowOf } from '@/languages/word';
import { first, type Row } from '@/text/record';
import { meaningsIn, withoutRemarks } from '@/text/senses';
import { asWritten, translateField } from '@/vocabulary/meanings';
import type { CardSet } from './cardSets';

export const textOf = (card: Row, { about }: CardSet, field: string): string =>
  first(card, columnsOf(about, field));

/** A small line under a character; a meaning is in the reader's language. */
export function lineOf(
  card: Row,
  set: CardSet,
  field: string,
  reader = getCurrentLanguage(),
): string {
  const text = textOf(card, set, field);
  if (!explainsInChinese(field)) return asWritten(text, reader);
  // The field may hold a single Chinese character with further meanings: the card's own meaning is
  // translated instead.
  const meaning = readsChinese(reader) ? '' : textOf(card, set, 'meaning');
  const { text: told } = translateField(card, set.about, meaning || text, reader);
  if (readsChinese(reader)) return told.split('\n')[0] ?? '';
  // There is only room for the first sense.
  return meaningsIn(withoutRemarks(told))[0] ?? '';
}

/** The small lines under a character; two that say the same show once. */
export const linesOf = (card: Row, set: CardSet): string[] => [
  ...new Set(set.lines?.map((field) => lineOf(card, set, field))),
];

const order = new Intl.Collator('vi', { numeric: true });

/**
 * Turns rows into cards with the fields that the set derives. With `each` every character of a row
 * gets a card.
 */
export function toCards(rows: readonly Row[], { about, each }: CardSet): Row[] {
  const single = each
    ? rows.flatMap((row) =>
        Array.from(new Set(first(row, [each]).replace(/\s/g, '')), (sign) => ({
          ...row,
          [each]: sign,
        })),
      )
    : rows;
  return single.map((row) => rowOf(about, row));
}

/** The card that an address names by its character, or by reading and character: "nhân_人". */
export function findCard(
  cards: readonly Row[],
  set: CardSet,
  { key, place = 0 }: { key: string; place?: number },
): Row | undefined {
  const same = cards.filter((card) => {
    const word = textOf(card, set, 'word');
    return word === key || `${textOf(card, set, 'reading')}_${word}` === key;
  });
  return same[place] ?? same[0];
}

/**
 * The cards sorted by their headings. Searches use the file's order, in which common cards come
 * first.
 */
export function byHeading(cards: readonly Row[], { groupOf }: CardSet): readonly Row[] {
  if (!groupOf) return cards;
  const headings = new Map(cards.map((card) => [card, groupOf(card)]));
  return [...cards].sort((one, other) =>
    order.compare(headings.get(one) ?? '', headings.get(other) ?? ''),
  );
}

/** A line of the grid: a heading, or the cards beside each other. */
export type GridRow = { heading: string } | { cells: readonly Row[] };

/** Splits cells into lines of `columns` cells. */
export const inLines = <T>(cells: readonly T[], columns: number): { cells: readonly T[] }[] =>
  Array.from({ length: Math.ceil(cells.length / columns) }, (_, line) => ({
    cells: cells.slice(line * columns, (line + 1) * columns),
  }));

/**
 * Groups cards into lines under headings, numbers first. A set without headings gets one heading
 * for all cards, and so do search results: groups would undo their order.
 */
export function gridRows(
  cards: readonly Row[],
  set: CardSet,
  columns: number,
  { all = '', areHits = false } = {},
): GridRow[] {
  const groupOf = areHits ? undefined : set.groupOf;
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
