import { ref, shallowRef, watch, type Ref } from 'vue';
import { latest } from './latest';

export interface Page<T> {
  items: readonly T[];
  /** The number of items on all pages. */
  total?: number;
  /** If missing, it follows from the total and from whether the page is full. */
  hasMore?: boolean;
}

interface Source<T> {
  /** Undefined when the page didn't load; `ask` itself tells the user. */
  ask: (page: number, keyword: string) => Promise<Page<T> | undefined>;
  idOf: (item: T) => PropertyKey;
  /** A choice that `ask` reads besides the keyword: when it changes, the list starts anew. */
  filter?: Ref<unknown>;
  firstPage?: number;
  pageSize?: number;
}

export type PagedList<T> = ReturnType<typeof usePagedList<T>>;

/** A list that the backend gives page by page, all of it or what a keyword finds. */
export function usePagedList<T>({ ask, idOf, filter, firstPage = 1, pageSize = 20 }: Source<T>) {
  const items = shallowRef<readonly T[]>([]);
  const total = ref(0);
  const hasMore = ref(false);
  const searchKeyword = ref('');
  const state = ref<'loading' | 'failed' | 'done'>('loading');
  const begin = latest();
  /** The keyword of the rows shown; typing alone doesn't change it. */
  let keyword = '';
  /** The keyword of a new list that is loading. */
  let newKeyword: string | undefined;

  /**
   * Adds the next page to the rows held; undefined when it failed, or a newer request has begun.
   */
  async function extend(
    held: readonly T[],
    asked: string,
    isCurrent: () => boolean,
  ): Promise<Required<Page<T>> | undefined> {
    const known = new Set(held.map(idOf));
    // After a deletion the later rows have moved up, so a page that isn't held whole is loaded
    // again.
    let page = Math.floor(held.length / pageSize);
    let found: Page<T> | undefined;
    let added: readonly T[] = [];
    do {
      found = await ask(firstPage + page++, asked);
      if (!found || !isCurrent()) return undefined;
      added = found.items.filter((item) => !known.has(idOf(item)));
      // New rows at the top push known ones onto the next page.
    } while (found.items.length >= pageSize && added.length === 0);
    const rows = [...held, ...added];
    const isFull = found.items.length >= pageSize;
    return {
      items: rows,
      total: found.total ?? rows.length,
      hasMore: found.hasMore ?? (isFull && rows.length < (found.total ?? Infinity)),
    };
  }

  function show(found: Required<Page<T>>) {
    items.value = found.items;
    total.value = found.total;
    hasMore.value = found.hasMore;
    state.value = 'done';
  }

  async function load(): Promise<void> {
    const isCurrent = begin();
    state.value = 'loading';
    const asked = newKeyword ?? keyword;
    const found = await extend(newKeyword === undefined ? items.value : [], asked, isCurrent);
    if (!isCurrent()) return;
    newKeyword = undefined;
    if (!found) return void (state.value = 'failed');
    keyword = asked;
    show(found);
  }

  /** Loads all shown pages again; a failure changes nothing. */
  async function renew(): Promise<void> {
    if (state.value === 'loading') return;
    const isCurrent = begin();
    let found = await extend([], keyword, isCurrent);
    while (found?.hasMore && found.items.length < items.value.length) {
      found = await extend(found.items, keyword, isCurrent);
    }
    if (found && isCurrent()) show(found);
  }

  /** Loads anew from the first page, with the text of the search field. */
  function reload(): Promise<void> {
    newKeyword = searchKeyword.value;
    return load();
  }

  function showAll(): Promise<void> {
    searchKeyword.value = '';
    return reload();
  }

  const loadMore = async (): Promise<void> => {
    if (hasMore.value && state.value !== 'loading') await load();
  };

  /**
   * Removes a row that the backend has already deleted; drops an answer under way that may still
   * hold it.
   */
  async function remove(id: PropertyKey): Promise<void> {
    begin();
    const left = items.value.filter((item) => idOf(item) !== id);
    total.value -= items.value.length - left.length;
    items.value = left;
    if (hasMore.value || state.value === 'loading') await load();
  }

  if (filter) {
    const startAnew = () => {
      items.value = [];
      total.value = 0;
      hasMore.value = false;
      void reload();
    };
    watch(filter, startAnew, { flush: 'sync' });
  }

  return {
    items,
    idOf,
    total,
    searchKeyword,
    state,
    hasMore,
    reload,
    renew,
    showAll,
    loadMore,
    remove,
  };
}
