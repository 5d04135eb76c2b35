import { dataCache } from '@/platform/dataCache';
import { storage } from '@/platform/storage';
import { MADE_LISTS, removeWhere } from './storageKeys';
import { accountId } from './user';

/** Key of the account whose study state lies on this device; without it, that is a guest's. */
export const OWNER = 'studyStateOwner';

/**
 * Key of the first account on this device. Its lists have plain names, those of other accounts
 * begin with the account's id, so that no list has to move when somebody signs in or out.
 */
const FIRST = 'madeListsOwner';
const firstHere = () => storage.get<string>(FIRST) ?? storage.get<string>(OWNER) ?? accountId();

/** The key of an account's list; a guest has lists of his own until he signs in. */
function keyOf(list: string, account = 'guest'): string {
  const first = firstHere();
  return !first || first === account ? list : `${account}_${list}`;
}

/** The key of a list for the current account or guest. */
export const madeKey = (list: string): string => keyOf(list, accountId());

export function storedList<T>(key: string): T[] {
  const items = storage.get(key);
  return Array.isArray(items) ? items : [];
}

/** Puts the lists that a guest has made in front of those of the account that signs in. */
export function takeOverMade(account: string): void {
  storage.set(FIRST, firstHere() ?? account);
  for (const list of MADE_LISTS) {
    const [guests, own] = [keyOf(list), keyOf(list, account)];
    const made = storedList(guests);
    if (made.length === 0) continue;
    // Removed first, since a full storage has no room for both lists.
    storage.remove(guests);
    storage.set(own, [...made, ...storedList(own)]);
  }
}

/** Forgets the owner of the study state, but not the owner of the lists with plain names. */
export function forgetOwner(): void {
  const first = firstHere();
  storage.remove(OWNER);
  if (first) storage.set(FIRST, first);
}

/** Removes everything that this device stores for a deleted account. */
export function forgetAccount(account: string): void {
  const lists = MADE_LISTS.map((list) => keyOf(list, account));
  removeWhere((key) => lists.includes(key) || key.split('_').includes(account));
  void dataCache.removeIf<{ owner?: string }>('symbolDraft', ({ owner }) => owner === account);
}
