import { createStore, del, get, keys, promisifyRequest, set, update } from 'idb-keyval';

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

  /** Like `get`, but undefined only where the store can't be read: a missing value gives `{}`. */
  async read<T = unknown>(key: string): Promise<{ value?: T } | undefined> {
    try {
      return { value: await get<T>(key, opened()) };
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

  /** Changes a stored value in one transaction, so that no other tab writes in between. */
  async update<T>(key: string, change: (stored?: T) => T): Promise<boolean> {
    try {
      await update<T>(key, change, opened());
      return true;
    } catch {
      return false;
    }
  },

  /**
   * Removes a value that `isMeant` accepts; returns any other, which another tab may have stored.
   */
  async removeIf<T>(key: string, isMeant: (stored: T) => boolean): Promise<T | undefined> {
    try {
      return await opened()('readwrite', async (objects) => {
        const stored = await promisifyRequest<T | undefined>(objects.get(key));
        if (stored === undefined || !isMeant(stored)) return stored;
        await promisifyRequest(objects.delete(key));
        return undefined;
      });
    } catch {
      return undefined;
    }
  },

  async remove(key: string): Promise<void> {
    try {
      await del(key, opened());
    } catch {
      // The store can't be opened: there is nothing to remove.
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
