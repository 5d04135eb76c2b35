import { promiseTimeout } from '@vueuse/core';
import { http } from '@/platform/http';
import { plain } from '@/text/plain';
import { getCdnBaseUrl, getCdnUrl, isBelow } from '@/utils/cdn';

export interface BookEntry {
  id: string;
  title: string;
  /** Where the book's plain text is: an address, or a path in the content store. */
  url: string;
}

export const CATALOGUE = { file: '中华文化传统书籍/目录/books.json' };

const ATTEMPTS = 2;
const PAUSE = 500;

/**
 * The books of the catalogue. When they don't come it is asked for once more: at once after an
 * error of the server, after a pause without a network; but not after a long wait.
 */
export async function loadBooks(): Promise<readonly BookEntry[] | undefined> {
  for (let left = ATTEMPTS; left > 0; left--) {
    const { status, body, timedOut } = await http.json<{ books?: BookEntry[] }>(
      getCdnUrl(CATALOGUE.file),
    );
    if (status === 200) return body?.books;
    if (timedOut) break;
    if (status === 0 && left > 1) await promiseTimeout(PAUSE);
  }
  return undefined;
}

/**
 * Whether a book lies at an address: in the store, or where the catalogue says. Undefined when the
 * catalogue didn't come.
 */
export async function isBook(url: string): Promise<boolean | undefined> {
  return (
    isBelow(getCdnBaseUrl(), getCdnUrl(url)) ||
    (await loadBooks())?.some((book) => book.url === url)
  );
}

const pinyin = new Intl.Collator('zh-CN', { numeric: true, sensitivity: 'base' });
/** A title without brackets and quotation marks, of whatever kind. */
const bare = (text: string): string => text.replace(/[\p{Ps}\p{Pe}\p{Pi}\p{Pf}"'\s]/gu, '');

export const compareByPinyin = (one: string, other: string): number =>
  pinyin.compare(bare(one), bare(other));

/** The books with a keyword in their titles or other names, sorted by pinyin. */
export function findBooks(
  books: readonly BookEntry[],
  keyword: string,
  namesOf: (book: BookEntry) => readonly string[] = () => [],
): BookEntry[] {
  const sought = bare(plain(keyword));
  return books
    .filter((book) =>
      [book.title, ...namesOf(book)].some((name) => bare(plain(name)).includes(sought)),
    )
    .sort((one, other) => compareByPinyin(one.title, other.title));
}
