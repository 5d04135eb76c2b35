import { ref, shallowRef, watch, type Ref } from 'vue';
import { latest } from './latest';

export interface Page<T> {
  items: readonly T[];
  /** How many there are on all pages. */
  total?: number;
  /** Where it is missing, the total and a page that isn't full tell. */
  hasMore?: boolean;
}

interface Source<T> {
  /** Undefined when the page didn't come; whoever asks tells the user. */
  ask: (page: number, keyword: string) => Promise<Page<T> | undefined>;
  idOf: (item: T) => PropertyKey;
  /** What `ask` chooses by besides the keyword: another choice starts another list. */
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
  /** What the rows held were found with; typing alone changes nothing. */
  let keyword = '';
  /** What a new list is being looked for with. */
  let newKeyword: string | undefined;

  async function load(): Promise<void> {
    const isCurrent = begin();
    state.value = 'loading';
    const held = newKeyword === undefined ? items.value : [];
    const asked = newKeyword ?? keyword;
    const known = new Set(held.map(idOf));
    // Where rows have left, those behind them moved up: a page that isn't held whole comes again.
    let page = Math.floor(held.length / pageSize);
    let found: Page<T> | undefined;
    let added: readonly T[] = [];
    do {
      found = await ask(firstPage + page++, asked);
      if (!isCurrent()) return;
      added = found?.items.filter((item) => !known.has(idOf(item))) ?? [];
      // New rows at the top push known ones onto the next page.
    } while (found && found.items.length >= pageSize && added.length === 0);
    newKeyword = undefined;
    state.value = found ? 'done' : 'failed';
    if (!found) return;
    keyword = asked;
    items.value = [...held, ...added];
    total.value = found.total ?? items.value.length;
    hasMore.value =
      found.hasMore ??
      (found.items.length >= pageSize && items.value.length < (found.total ?? Infinity));
  }

  /** From the first page on, with what the search field holds. */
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

  /** For what the backend has deleted already; an answer under way may still hold it. */
  async function remove(id: PropertyKey): Promise<void> {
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
    showAll,
    loadMore,
    remove,
  };
}
