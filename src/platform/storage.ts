import { shallowRef, type ShallowRef } from 'vue';

const watched = new Map<string, ShallowRef<unknown>>();

function tell(key: string): void {
  const value = watched.get(key);
  if (value) value.value = storage.get(key);
}

/**
 * Small synchronous storage: session, choices, progress, hand-over records.
 * It never throws: what can't be read counts as absent, what can't be written is reported.
 */
export const storage = {
  get<T = unknown>(key: string): T | undefined {
    try {
      const text = localStorage.getItem(key);
      return text === null ? undefined : (JSON.parse(text) as T);
    } catch {
      return undefined;
    }
  },

  /** Says whether the value was kept (a full storage keeps nothing). */
  set(key: string, value: unknown): boolean {
    try {
      localStorage.setItem(key, JSON.stringify(value));
      tell(key);
      return true;
    } catch {
      return false;
    }
  },

  remove(key: string): void {
    try {
      localStorage.removeItem(key);
      tell(key);
    } catch {
      // Without a storage there is nothing to remove.
    }
  },

  /** The value of a key as state: what is drawn from it follows every change. */
  watch<T = unknown>(key: string): Readonly<ShallowRef<T | undefined>> {
    const value = watched.get(key) ?? shallowRef<unknown>(storage.get(key));
    watched.set(key, value);
    return value as ShallowRef<T | undefined>;
  },

  keys(): string[] {
    try {
      return Object.keys(localStorage);
    } catch {
      return [];
    }
  },
};

// Another tab of the app has changed something; without a key it has cleared everything.
globalThis.addEventListener?.('storage', ({ key }) => {
  for (const watchedKey of key === null ? watched.keys() : [key]) tell(watchedKey);
});
