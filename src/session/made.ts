import { dataCache } from '@/platform/dataCache';
import { storage } from '@/platform/storage';
import { MADE_LISTS, removeWhere } from './storageKeys';
import { accountId } from './user';

/** Names whose study state lies on this device; without a name it is a guest's. */
export const OWNER = 'studyStateOwner';

/**
 * Names the account whose lists have the plain names: the first that was here. The others' lie beside
 * them, so that nothing has to move when somebody comes or goes.
 */
const FIRST = 'madeListsOwner';
const firstHere = () => storage.get<string>(FIRST) ?? storage.get<string>(OWNER) ?? accountId();

/** A guest has lists of his own until he signs in. */
function keyOf(list: string, account = 'guest'): string {
  const first = firstHere();
  return !first || first === account ? list : `${account}_${list}`;
}

/** Where a list of what was made by whoever is here lies. */
export const madeKey = (list: string): string => keyOf(list, accountId());

export function storedList<T>(key: string): T[] {
  const items = storage.get(key);
  return Array.isArray(items) ? items : [];
}

/** Puts what a guest has made before what the account that signs in has made. */
export function takeOverMade(account: string): void {
  storage.set(FIRST, firstHere() ?? account);
  for (const list of MADE_LISTS) {
    const [guests, own] = [keyOf(list), keyOf(list, account)];
    const made = storedList(guests);
    if (made.length === 0) continue;
    // First, since a full storage has no room for both.
    storage.remove(guests);
    storage.set(own, [...made, ...storedList(own)]);
  }
}

/** Forgets whose study state lies here, but not whose lists. */
export function forgetOwner(): void {
  const first = firstHere();
  storage.remove(OWNER);
  if (first) storage.set(FIRST, first);
}

/** Removes what lies on this device in the name of an account that is no more. */
export function forgetAccount(account: string): void {
  const lists = MADE_LISTS.map((list) => keyOf(list, account));
  removeWhere((key) => lists.includes(key) || key.split('_').includes(account));
  void dataCache.removeIf<{ owner?: string }>('symbolDraft', ({ owner }) => owner === account);
}
