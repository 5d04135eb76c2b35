import { storage } from '@/platform/storage';
import { madeKey, storedList } from '@/session/made';

/** What was made last, kept on the device under a name: the newest first, and no more than `most`. */
export function historyOf<T extends { timestamp: number }>(name: string, most: number) {
  const load = (): T[] => storedList<T>(madeKey(name));
  /** An empty history leaves nothing behind. */
  const keep = (items: readonly T[]): T[] => {
    const kept = items.slice(0, most);
    if (kept.length > 0) storage.set(madeKey(name), kept);
    else storage.remove(madeKey(name));
    return kept;
  };
  return {
    load,
    add: (item: T): T[] => keep([item, ...load()]),
    // Another tab may have added to it: no item has a place for good.
    remove: ({ timestamp }: T): T[] => keep(load().filter((item) => item.timestamp !== timestamp)),
    clear: (): T[] => keep([]),
  };
}
