/* No screen of the app uses this module: it is offered to other callers. */
import { escapeHtml } from '@/utils/escapeHtml';
import { highlightMatch } from './highlight';
import { ranked } from './ranked';
import { first, type Names, type Row } from './record';

const wordsOf = (text: string) => text.toLowerCase().split(/\s+/).filter(Boolean);

/** Whether the text holds every word of the query. */
export function fuzzyMatch(text: string, query: string): boolean {
  if (!text || !query) return false;
  const whole = text.toLowerCase();
  return wordsOf(query).every((word) => whole.includes(word));
}

export const exactMatch = (text: string, query: string): boolean =>
  text !== '' && text.toLowerCase() === query.toLowerCase();

/** Whether the query, read as a pattern, matches; one that isn't a pattern matches nothing. */
export function regexMatch(text: string, query: string): boolean {
  try {
    return text !== '' && query !== '' && new RegExp(query, 'i').test(text);
  } catch {
    return false;
  }
}

/** Han characters, Latin words, Vietnamese letters, numbers. */
const TOKENS = [
  /[\u4E00-\u9FA5]/g,
  /[a-z]+/g,
  /[àáạảãâầấậẩẫăằắặẳẵèéẹẻẽêềếệểễìíịỉĩòóọỏõôồốộổỗơờớợởỡùúụủũưừứựửữỳýỵỷỹđ]/g,
  /[0-9]+/g,
];

/** The distinct tokens of a text in lower case, kind by kind. */
export function tokenize(text: string): string[] {
  const lower = text.toLowerCase();
  return [...new Set(TOKENS.flatMap((kind) => lower.match(kind) ?? []))];
}

/** An index fits only the list that it was made from. */
export interface SearchIndex {
  /** The searched text of each record. */
  texts: string[];
  /** For each token, the indices of the records that contain it. */
  places: Map<string, number[]>;
}

export function createSearchIndex(
  records: readonly Row[],
  {
    keyFields = ['word', 'name', 'title'],
    extraFields = [],
  }: { keyFields?: Names; extraFields?: Names } = {},
): SearchIndex {
  const fields = [...keyFields, ...extraFields];
  const places = new Map<string, number[]>();
  const texts = records.map((record, place) => {
    const cells = fields.map((field) => first(record, [field])).filter(Boolean);
    const text = cells.join(' ').toLowerCase();
    for (const token of tokenize(text)) {
      const known = places.get(token);
      if (known) known.push(place);
      else places.set(token, [place]);
    }
    return text;
  });
  return { texts, places };
}

function scoreOf(text: string, sought: string): number {
  const words = wordsOf(sought).filter((word) => text.includes(word));
  return (
    (text === sought ? 100 : 0) +
    (text.startsWith(sought) ? 50 : 0) +
    (text.includes(sought) ? 30 : 0) +
    words.length * 10
  );
}

/** The records that share a token with the query, best first. */
export function quickSearch<T>(
  records: readonly T[],
  query: string,
  { texts, places }: SearchIndex,
): T[] {
  const sought = query.toLowerCase();
  const found = new Set(tokenize(sought).flatMap((token) => places.get(token) ?? []));
  return ranked(records, (_, place) =>
    found.has(place) ? -scoreOf(texts[place] ?? '', sought) : undefined,
  );
}

/** The first record of each value of a column; records without a value are dropped. */
export function deduplicate<T extends object>(
  records: readonly T[] | null | undefined,
  key = 'id',
): T[] {
  const known = new Map<unknown, T>();
  for (const record of records ?? []) {
    const value = (record as Row)[key] ?? '';
    if (value !== '' && !known.has(value)) known.set(value, record);
  }
  return [...known.values()];
}

/** Markup of a text in which the hits of a query are marked. */
export const highlightText = (text: string, query: string, className = 'highlight'): string =>
  highlightMatch(text, query)
    .map((segment) => {
      const safe = escapeHtml(segment.text);
      return segment.highlight ? `<span class="${escapeHtml(className)}">${safe}</span>` : safe;
    })
    .join('');

/** One page of a list, counted from 1. */
export function paginate<T>(records: readonly T[], page = 1, pageSize = 20) {
  return {
    items: records.slice((page - 1) * pageSize, page * pageSize),
    total: records.length,
    page,
    pageSize,
    totalPages: Math.ceil(records.length / pageSize),
  };
}

/** The part of a list that shows after one more step. */
export function incrementalLoad<T>(records: readonly T[], shown: number, step = 20) {
  const nextCount = Math.min(shown + step, records.length);
  return {
    items: records.slice(0, nextCount),
    hasMore: nextCount < records.length,
    nextCount,
  };
}
