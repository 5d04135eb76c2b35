import { promiseTimeout } from '@vueuse/core';
import { http } from '@/platform/http';
import { getCdnUrl } from '@/utils/cdn';

export interface BookEntry {
  id: string;
  title: string;
  /** Of its plain text: an address, or a path in the content store. */
  url: string;
}

const CATALOGUE = { file: '中华文化传统书籍/目录/books.json' };

const ATTEMPTS = 2;
const PAUSE = 500;

/** The shelf's books. A refusal is asked about again at once, a lost network after a pause. */
export async function loadBooks(): Promise<readonly BookEntry[] | undefined> {
  for (let left = ATTEMPTS; left > 0; left--) {
    const { status, body } = await http.json<{ books?: BookEntry[] }>(getCdnUrl(CATALOGUE.file), {
      timeout: 15_000,
    });
    if (status === 200) return body?.books;
    if (status === 0 && left > 1) await promiseTimeout(PAUSE);
  }
  return undefined;
}

const pinyin = new Intl.Collator('zh-CN', { numeric: true, sensitivity: 'base' });
const bare = (title: string): string => title.replace(/[《》【】[\]()（）]/g, '').trim();

export const compareByPinyin = (one: string, other: string): number =>
  pinyin.compare(bare(one), bare(other));

/** The books with a keyword in their titles, in the order of their sounds. */
export function findBooks(books: readonly BookEntry[], keyword: string): BookEntry[] {
  const wanted = keyword.trim().toLowerCase();
  if (!wanted) return [];
  return books
    .filter(({ title }) => title.toLowerCase().includes(wanted))
    .sort((one, other) => compareByPinyin(one.title, other.title));
}
