import type { StudyLanguage } from '@/languages';
import type { Search } from '@/languages/dictionary';
import { textOf } from '@/languages/word';
import { plain } from '@/text/plain';
import type { Row } from '@/text/record';

/**
 * Puts rare words, which a vocabulary marks in its column `rare`, behind all others that a search finds,
 * unless one of them is just what was typed, as a character or with the marks of its reading.
 */
export function commonFirst(search: Search, language: StudyLanguage): Search {
  const order = (query: string, rows: readonly Row[]): readonly Row[] => {
    const fields = plain(query) === query ? ['word'] : ['word', 'reading'];
    const isCommon = (row: Row) =>
      !row.rare || fields.some((field) => textOf(row, language, field) === query);
    return rows.every(isCommon)
      ? rows
      : [...rows.filter(isCommon), ...rows.filter((row) => !isCommon(row))];
  };
  return async (typed, complete) => {
    const query = typed.trim();
    const rows = await search(typed, complete && ((found) => complete(order(query, found))));
    return order(query, rows);
  };
}
