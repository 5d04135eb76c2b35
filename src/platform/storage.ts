import { shallowRef, type ShallowRef } from 'vue';

const watched = new Map<string, ShallowRef<unknown>>();
/** Values, as JSON, that a full or forbidden storage didn't take. */
const untilClosed = new Map<string, string>();

function notifyWatchers(key: string): void {
  const value = watched.get(key);
  if (value) value.value = storage.get(key);
}

/**
 * Small synchronous storage: session, choices, progress, hand-over records.
 * It never throws: what can't be read counts as absent, and what the device doesn't take is kept
 * until the app closes.
 */
export const storage = {
  get<T = unknown>(key: string): T | undefined {
    try {
      const text = untilClosed.get(key) ?? localStorage.getItem(key);
      return text === null ? undefined : (JSON.parse(text) as T);
    } catch {
      return undefined;
    }
  },

  set(key: string, value: unknown): void {
    const text = JSON.stringify(value);
    untilClosed.delete(key);
    try {
      localStorage.setItem(key, text);
    } catch {
      untilClosed.set(key, text);
    }
    notifyWatchers(key);
  },

  remove(key: string): void {
    untilClosed.delete(key);
    try {
      localStorage.removeItem(key);
    } catch {
      // Without a storage there is nothing to remove.
    }
    notifyWatchers(key);
  },

  /** The value of a key as state that follows every change. */
  watch<T = unknown>(key: string): Readonly<ShallowRef<T | undefined>> {
    const value = watched.get(key) ?? shallowRef<unknown>(storage.get(key));
    watched.set(key, value);
    return value as ShallowRef<T | undefined>;
  },

  keys(): string[] {
    try {
      return [...new Set([...Object.keys(localStorage), ...untilClosed.keys()])];
    } catch {
      return [...untilClosed.keys()];
    }
  },
};

let following = false;

/** Inside a watcher that runs synchronously: whether another tab has changed the value. */
export const isFollowingAnotherTab = (): boolean => following;

// Another tab of the app has changed something; without a key it has cleared everything.
globalThis.addEventListener?.('storage', ({ key }) => {
  following = true;
  for (const changed of key === null ? watched.keys() : [key]) {
    untilClosed.delete(changed);
    notifyWatchers(changed);
  }
  following = false;
});
