import { createStore, del, get, keys, set, update } from 'idb-keyval';

const open = () => createStore('tarmelo', 'data');
let store: ReturnType<typeof open> | undefined;
const opened = () => (store ??= open());

/**
 * Large asynchronous storage: word lists, card sets, conversion tables.
 * Keeping a copy is best effort: no operation rejects, and a full store only loses the copy.
 */
export const dataCache = {
  async get<T = unknown>(key: string): Promise<T | undefined> {
    try {
      return await get<T>(key, opened());
    } catch {
      return undefined;
    }
  },

  async set(key: string, value: unknown): Promise<boolean> {
    try {
      await set(key, value, opened());
      return true;
    } catch {
      return false;
    }
  },

  /** Changes what is stored now; no other tab writes in between. */
  async update<T>(key: string, change: (stored?: T) => T): Promise<boolean> {
    try {
      await update<T>(key, change, opened());
      return true;
    } catch {
      return false;
    }
  },

  async remove(key: string): Promise<void> {
    try {
      await del(key, opened());
    } catch {
      // What can't be reached can't be removed either.
    }
  },

  async keys(): Promise<string[]> {
    try {
      return (await keys(opened())).map(String);
    } catch {
      return [];
    }
  },
};
