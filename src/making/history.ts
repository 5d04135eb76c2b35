import { storage } from '@/platform/storage';
import { madeKey, storedList } from '@/session/made';

/** A history on the device, under a name: the newest item first, and no more than `most`. */
export function historyOf<T extends { timestamp: number }>(name: string, most: number) {
  const load = (): T[] => storedList<T>(madeKey(name));
  /** An empty history is removed from the storage. */
  const keep = (items: readonly T[]): T[] => {
    const kept = items.slice(0, most);
    if (kept.length > 0) storage.set(madeKey(name), kept);
    else storage.remove(madeKey(name));
    return kept;
  };
  return {
    load,
    add: (item: T): T[] => keep([item, ...load()]),
    // Finds the item by its time: another tab may have added some, which moves its index.
    remove: ({ timestamp }: T): T[] => keep(load().filter((item) => item.timestamp !== timestamp)),
    clear: (): T[] => keep([]),
  };
}
