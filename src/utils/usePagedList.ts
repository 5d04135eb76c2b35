import { computed, ref, shallowRef } from 'vue';
import { latest } from './latest';

export interface Page<T> {
  items: readonly T[];
  /** How many there are on all pages. */
  total: number;
}

interface Source<T> {
  /** Undefined when the page didn't come; whoever asks tells the user. */
  ask: (page: number, keyword: string) => Promise<Page<T> | undefined>;
  idOf: (item: T) => unknown;
  firstPage?: number;
  pageSize?: number;
}

/** A list that the backend gives page by page, all of it or what a keyword finds. */
export function usePagedList<T>({ ask, idOf, firstPage = 1, pageSize = 20 }: Source<T>) {
  const items = shallowRef<readonly T[]>([]);
  const total = ref(0);
  const searchKeyword = ref('');
  const state = ref<'loading' | 'failed' | 'done'>('loading');
  const isLast = ref(false);
  const hasMore = computed(() => !isLast.value && items.value.length < total.value);
  const begin = latest();
  /** What the list was asked for; typing alone changes nothing. */
  let keyword = '';
  let pages = 0;

  async function load(page: number, held: readonly T[]): Promise<void> {
    const isCurrent = begin();
    state.value = 'loading';
    const found = await ask(firstPage + page, keyword);
    if (!isCurrent()) return;
    state.value = found ? 'done' : 'failed';
    if (!found) return;
    const known = new Set(held.map(idOf));
    items.value = [...held, ...found.items.filter((item) => !known.has(idOf(item)))];
    total.value = found.total;
    isLast.value = found.items.length < pageSize;
    pages = page + 1;
  }

  /** From the first page on, with what the search field holds. */
  function reload(): Promise<void> {
    keyword = searchKeyword.value;
    return load(0, []);
  }

  const loadMore = async (): Promise<void> => {
    if (hasMore.value && state.value !== 'loading') await load(pages, items.value);
  };

  /** The items behind a deleted one move up, so the last page is asked for again. */
  async function remove(item: T): Promise<void> {
    items.value = items.value.filter((other) => idOf(other) !== idOf(item));
    total.value = Math.max(0, total.value - 1);
    if (items.value.length < total.value) await load(Math.max(0, pages - 1), items.value);
  }

  return { items, total, searchKeyword, state, hasMore, reload, loadMore, remove };
}
