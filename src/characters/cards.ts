import { promiseTimeout } from '@vueuse/core';
import { getCurrentLanguage } from '@/i18n';
import { readsChinese } from '@/i18n/translation';
import type { Search } from '@/languages/dictionary';
import { columnsOf, explainsInChinese, rowOf } from '@/languages/word';
import { loadHanzi, placeOf } from '@/text/hanzi';
import { ranked } from '@/text/ranked';
import { first, type Row } from '@/text/record';
import { MEANING, searchableTexts } from '@/text/search';
import { meaningsIn, withoutRemarks } from '@/text/senses';
import { alsoByMeaning } from '@/vocabulary/findByMeaning';
import { asWritten, knownMeanings, translateField } from '@/vocabulary/meanings';
import { loadPinyin } from '@/vocabulary/pinyin';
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

/**
 * Milliseconds to wait for the pinyin table. Without it a search finds no Chinese characters by
 * pinyin.
 */
const PATIENCE = 1500;

/** Adds "nv" and "lve" to "nǚ" and "lüè", as one types them on Chinese keyboards. */
const alsoWithV = (text: string): string => text.replace(/([nl])[üǖǘǚǜ]([eēéěè]?)/g, '$&\n$1v$2');

const TONES = ['', '\u0304', '\u0301', '\u030C', '\u0300'];

/** "nǚ" as it is typed with the number of its tone: "nv3"; nothing for a syllable without one. */
function withToneNumber(syllable: string): string {
  const letters = syllable.normalize('NFD').replace('u\u0308', 'v');
  const tone = TONES.findLastIndex((mark) => letters.includes(mark));
  return tone > 0 ? letters.replace(/\p{M}/gu, '') + tone : '';
}

/** Finds the query as it was typed first, then its words in any order. */
const inAnyOrder =
  (find: (query: string) => Row[]) =>
  (query: string): Row[] => {
    const found = find(query);
    const [one, ...others] = query.trim().split(/\s+/);
    if (!one || others.length === 0) return found;
    const sets = others.map((word) => new Set(find(word)));
    const withAll = find(one).filter((row) => sets.every((rows) => rows.has(row)));
    return [...new Set([...found, ...withAll])];
  };

/** Prepares the search through the cards of a set. */
export async function searchIn(cards: readonly Row[], set: CardSet): Promise<Search> {
  const { about, search, meanings = [], hanzi, pinyin = '', isDictionary } = set;
  const { spelling = (text: string) => text } = about;
  await loadHanzi();
  const sought = isDictionary ? ranked(cards, (card) => placeOf(textOf(card, set, 'word'))) : cards;
  const pinyinOf = hanzi && (await Promise.race([loadPinyin(), promiseTimeout(PATIENCE)]));
  const textsOf = (card: Row, fields: readonly string[]) =>
    fields.map((field) => textOf(card, set, field)).join('\n');
  const hanziOf = (card: Row) => (hanzi ? textOf(card, set, hanzi) : '');
  // "long" and "can" are pinyin to those who read Chinese, and words to all others.
  const pinyinFirst = readsChinese(getCurrentLanguage());
  const namesOf = (card: Row) => {
    const ofHanzi = pinyinOf ? pinyinOf(hanziOf(card)).split(' ') : [];
    const ownPinyin = pinyin ? (textOf(card, set, pinyin).split('\n')[0] ?? '').split(' ') : [];
    const numbered = [...ofHanzi, ...ownPinyin].map(withToneNumber).filter(Boolean);
    return [textsOf(card, search), ...ofHanzi, ...numbered].join('\n');
  };
  /** The meaning that the card shows in the reader's language. */
  const toldOn = (card: Row) => {
    const chinese = textOf(card, set, 'chinese_meaning');
    return chinese && !pinyinFirst ? withoutRemarks(translateField(card, about, chinese).text) : '';
  };
  const textOfCard = (card: Row) => {
    const names = namesOf(card);
    const meaning = textsOf(card, meanings);
    if (isDictionary) {
      const told = toldOn(card);
      return alsoWithV(
        `${names}\n${pinyinFirst ? meaning.replace('\n', MEANING) : `${meaning}\n${told}`}`,
      );
    }
    return spelling(alsoWithV(`${names}${MEANING}${meaning}`));
  };
  const read = async () => inAnyOrder(await searchableTexts(sought, textOfCard));
  let known = knownMeanings();
  let find = await read();
  if (isDictionary) {
    return async (query) => {
      // On a slow line, translations may have come since the cards were read.
      if (knownMeanings() > known) {
        known = knownMeanings();
        find = await read();
      }
      return find(query);
    };
  }
  const chineseOf = hanzi ? (card: Row) => Array.from(hanziOf(card)) : undefined;
  const withPinyin = pinyinFirst ? (card: Row) => alsoWithV(namesOf(card)).split('\n') : undefined;
  return alsoByMeaning((query) => find(spelling(query)), sought, about, chineseOf, withPinyin);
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
