import { storage } from '@/platform/storage';
import { MADE_LISTS } from './storageKeys';
import { accountId } from './user';

/** Names whose study state and makings lie on this device; without a name they are a guest's. */
export const OWNER = 'studyStateOwner';

const guestsKey = (list: string) => `guest_${list}`;

/**
 * Where a list of what was made lies. An account whose session has ended finds its own again, so a
 * guest has others until he signs in.
 */
export const madeKey = (list: string): string =>
  storage.get(OWNER) && !accountId() ? guestsKey(list) : list;

export function storedList<T>(key: string): T[] {
  const items = storage.get(key);
  return Array.isArray(items) ? items : [];
}

/** Puts what a guest has made beside an account's before that of whoever signs in. */
export function takeOverMade(): void {
  for (const list of MADE_LISTS) {
    const made = storedList(guestsKey(list));
    if (made.length > 0) storage.set(list, [...made, ...storedList(list)]);
    storage.remove(guestsKey(list));
  }
}
