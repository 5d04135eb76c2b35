import { computed, shallowReactive, shallowRef } from 'vue';
import { dataCache } from '@/platform/dataCache';
import { keepStorage } from '@/platform/keepStorage';
import { isOnline } from '@/platform/network';
import { randomBytes, toHex } from '@/platform/random';
import { shuffled } from '@/utils/shuffled';
import { isUnheard, type Fate, type Outcome, type Why } from './fate';
import { addRound, somethingWasSent, tryAgainSoon } from './rounds';
import { accountId } from './user';

/** Something on its way to the server. It lies on the device until the server has it. */
export interface Letter<Content> {
  /** Tells the letter from a newer one that has taken its place. */
  readonly id: string;
  readonly time: number;
  content: Content;
  /** Why the server will never take it. */
  refusal?: Why;
}

export interface OutboxRules<Content> {
  /** The kind of letter; also part of its key on the device. */
  name: string;
  /** A newer letter replaces an older one with the same key. */
  keyOf: (content: Content) => string;
  /** The account that sends the letter; undefined if any account, or a guest, may send it. */
  ownerOf: (content: Content) => string | undefined;
  /** Letters of one owner and line arrive in the order in which they were written. */
  lineOf?: (content: Content) => string;
  /** Adds new content to a letter that still waits under the same key, perhaps from another tab. */
  join?: (waiting: Content, added: Content) => Content;
  /** Sends the content; between two calls, `isMeant` tells whether it should still be sent. */
  send: (content: Content, isMeant: () => Promise<boolean>) => Promise<Fate>;
  /**
   * Letters that an earlier version of the app has stored elsewhere. `forget` removes them there,
   * once all of them are stored here or sent.
   */
  leftBefore?: () => Promise<{ contents: readonly Content[]; forget: () => unknown }[]>;
}

const isWaiting = ({ refusal }: Letter<unknown>): boolean => refusal === undefined;

/** After 3 unanswered letters in a row the round stops: the network is dead. */
const MOST_UNANSWERED = 3;

let lastTime = 0;
/** The time of a new letter: always later than the last one, even if the clock is put back. */
const newTime = (): number => (lastTime = Math.max(Date.now(), lastTime + 1));

/** Keeps letters of one kind on the device until the server has them. */
export function outbox<Content>(rules: OutboxRules<Content>) {
  const { name, keyOf, ownerOf, lineOf, join, send, leftBefore } = rules;
  type Own = Letter<Content>;

  const prefix = `outbox_${name}_`;
  const placeOf = (content: Content) => `${prefix}${ownerOf(content) ?? ''}_${keyOf(content)}`;
  const all = shallowRef<ReadonlyMap<string, Own>>(new Map());
  /**
   * Letters that are stored on the device. If there was no room for a letter, it ends with the app.
   */
  const onDevice = shallowReactive(new WeakSet<Own>());
  /** Letters that the server has. */
  const arrived = shallowReactive(new WeakSet<Own>());

  const isHeld = (letter: Own) => all.value.get(placeOf(letter.content)) === letter;
  const isOwnerHere = ({ content }: Own) => {
    const owner = ownerOf(content);
    return owner === undefined || owner === accountId();
  };

  function change(place: string, letter?: Own): void {
    const next = new Map(all.value);
    if (letter) next.set(place, letter);
    else next.delete(place);
    all.value = next;
  }

  /** Marks a letter as stored, and asks the browser not to clear the storage. */
  function noteKept(letter: Own): void {
    onDevice.add(letter);
    keepStorage();
  }

  /** Takes over the letter that the device has in a place; without one, the place becomes empty. */
  function adopt(place: string, letter?: Own): void {
    if (letter) {
      noteKept(letter);
      lastTime = Math.max(lastTime, letter.time);
    }
    change(place, letter);
  }

  /**
   * Finds letters that another tab has stored. Those known here aren't read again, with their
   * sounds.
   */
  async function findKept(): Promise<void> {
    const isNew = (key: string) => key.startsWith(prefix) && !all.value.has(key);
    const places = (await dataCache.keys()).filter(isNew);
    const kept = await Promise.all(places.map((place) => dataCache.get<Own>(place)));
    // A letter written here meanwhile is newer.
    places.forEach((place, index) => {
      const letter = kept[index];
      if (letter && !all.value.has(place)) adopt(place, letter);
    });
  }

  let found: Promise<void> | undefined;
  /** Finds the letters that an earlier run of the app has left. */
  const ready = (): Promise<void> => (found ??= findKept().then(takeOver));

  /**
   * Removes a letter from the device; returns the one that another tab has put in its place since.
   */
  const clearPlace = (letter: Own): Promise<Own | undefined> =>
    dataCache.removeIf<Own>(
      placeOf(letter.content),
      // If this letter found no room, an older one may lie there, and would be sent in its place.
      ({ id, time }) => id === letter.id || (!onDevice.has(letter) && time < letter.time),
    );

  async function store(content: Content): Promise<Own> {
    const place = placeOf(content);
    const letter: Own = { id: toHex(randomBytes(8)), time: newTime(), content };
    const joinWith = (older?: Own) => {
      if (join && older && isWaiting(older)) letter.content = join(older.content, letter.content);
      return letter;
    };
    const older = all.value.get(place);
    change(place, joinWith(older));
    const isKept = await dataCache.update<Own>(place, (stored) =>
      stored?.id === older?.id ? letter : joinWith(stored),
    );
    if (isKept) noteKept(letter);
    // No room: the older letter must not be sent in place of this one. With `join` it stays, since
    // it holds what was added before.
    else if (!join) await clearPlace(letter);
    return letter;
  }

  /**
   * For letters of an earlier version that found no room here: clears the old place after the last
   * one.
   */
  const leftovers = new WeakMap<Own, () => void>();

  async function takeOver(): Promise<void> {
    for (const { contents, forget } of (await leftBefore?.()) ?? []) {
      const letters = await Promise.all(contents.map(store));
      const homeless = new Set(letters.filter((letter) => !onDevice.has(letter)));
      for (const letter of homeless) {
        leftovers.set(letter, () => homeless.delete(letter) && homeless.size === 0 && forget());
      }
      if (homeless.size === 0) forget();
    }
  }

  /** Keeps content on the device until it is sent. */
  async function put(content: Content): Promise<Own> {
    await ready();
    return store(content);
  }

  async function remove(letter: Own): Promise<boolean> {
    const place = placeOf(letter.content);
    if (!isHeld(letter)) return false;
    change(place);
    leftovers.get(letter)?.();
    const newer = await clearPlace(letter);
    if (newer && !all.value.has(place)) adopt(place, newer);
    return true;
  }

  /** False when another tab has sent, deleted or replaced the letter; a newer one is taken over. */
  async function isStillWanted(letter: Own): Promise<boolean> {
    if (!isHeld(letter)) return false;
    if (!onDevice.has(letter)) return true;
    const place = placeOf(letter.content);
    const stored = await dataCache.read<Own>(place);
    if (!isHeld(letter)) return false;
    if (!stored || stored.value?.id === letter.id) return true;
    adopt(place, stored.value);
    return false;
  }

  /**
   * Stores the server's refusal, or clears it. The letter stays the same object, so that screens
   * that hold it find it again.
   */
  async function note(letter: Own, refusal?: Why): Promise<void> {
    if (!isHeld(letter)) return;
    const place = placeOf(letter.content);
    letter.refusal = refusal;
    change(place, letter);
    await dataCache.update<Own | undefined>(place, (stored) =>
      stored?.id === letter.id ? letter : stored,
    );
  }

  async function deliver(letter: Own): Promise<Outcome> {
    if (!(await isStillWanted(letter))) return deliverNewer(letter);
    if (!isOwnerHere(letter)) return 'otherAccount';
    // Somebody else may sign in while the device is read.
    const isMeant = async () => (await isStillWanted(letter)) && isOwnerHere(letter);
    const fate = await send(letter.content, isMeant);
    if (fate === 'sent') {
      arrived.add(letter);
      await remove(letter);
      somethingWasSent();
    } else if (!isHeld(letter)) return deliverNewer(letter);
    else if (!isOwnerHere(letter)) return 'otherAccount';
    else if (typeof fate === 'object' && 'never' in fate) await note(letter, fate.never);
    return fate;
  }

  async function deliverNewer({ content }: Own): Promise<Outcome> {
    const newer = all.value.get(placeOf(content));
    return newer ? deliver(newer) : 'sent';
  }

  const underWay = new Map<string, Promise<Outcome>>();
  const lineOfLetter = ({ content }: Own) =>
    lineOf ? `${ownerOf(content) ?? ''}_${lineOf(content)}` : placeOf(content);

  /**
   * Sends the earlier letters of the same line first; while one of them must wait, this one waits
   * too.
   */
  async function deliverInLine(letter: Own): Promise<Outcome> {
    const line = lineOfLetter(letter);
    const earlier = [...all.value.values()]
      .filter((one) => one.time < letter.time && isWaiting(one) && lineOfLetter(one) === line)
      .sort((one, other) => one.time - other.time);
    for (const one of earlier) {
      const outcome = await deliver(one);
      if (outcome !== 'sent' && isWaiting(one)) return outcome;
    }
    return deliver(letter);
  }

  /**
   * How often each letter had to wait. Those with fewer tries go first, so that a stuck letter
   * doesn't hold up the others.
   */
  const tries = new WeakMap<Own, number>();
  const triesOf = (letter: Own) => tries.get(letter) ?? 0;

  function dispatch(letter: Own): Promise<Outcome> {
    const line = lineOfLetter(letter);
    const before = underWay.get(line);
    const sending = before ? before.then(() => deliverInLine(letter)) : deliverInLine(letter);
    underWay.set(line, sending);
    void sending.finally(() => underWay.get(line) === sending && underWay.delete(line));
    void sending.then(() => {
      if (!isHeld(letter) || !isWaiting(letter)) return;
      tries.set(letter, triesOf(letter) + 1);
      tryAgainSoon();
    });
    return sending;
  }

  /** Sends a letter now, or tells why it waits. A refused letter is tried once more. */
  async function sendNow(letter: Own): Promise<Outcome> {
    if (!isWaiting(letter)) await note(letter);
    return dispatch(letter);
  }

  /** The letters that the current user may send. */
  const letters = computed(() => [...all.value.values()].filter(isOwnerHere));

  async function sendRound(): Promise<void> {
    await ready();
    await findKept();
    // In random order, so that the first letters aren't the same each time that the app opens.
    const waiting = shuffled(letters.value.filter(isWaiting)).sort(
      (one, other) => triesOf(one) - triesOf(other),
    );
    let unanswered = 0;
    for (const letter of waiting) {
      const outcome = await dispatch(letter);
      unanswered = isUnheard(outcome) ? unanswered + 1 : 0;
      if (!isOnline() || unanswered === MOST_UNANSWERED || outcome === 'otherAccount') return;
    }
  }

  /**
   * One round at a time for each account: after a change of account, nobody waits for the other's
   * round.
   */
  const rounds = new Map<string | undefined, Promise<void>>();
  /** Accounts whose round is followed by another one. */
  const followed = new Set<string | undefined>();
  /**
   * Sends all waiting letters, one after the other. A round that is under way may have failed on an
   * old network: on a new one, one more follows.
   */
  function sendWaiting(isNetworkNew = false): Promise<void> {
    const account = accountId();
    const before = rounds.get(account);
    if (before && (!isNetworkNew || followed.has(account))) return before;
    async function follow() {
      followed.add(account);
      await Promise.allSettled([before]);
      followed.delete(account);
      if (accountId() === account) await sendRound();
    }
    const round = (before ? follow() : sendRound()).finally(() => {
      if (rounds.get(account) === round) rounds.delete(account);
    });
    rounds.set(account, round);
    return round;
  }
  addRound(sendWaiting);

  return {
    letters,
    ready,
    put,
    send: sendNow,
    sendWaiting: () => sendWaiting(),

    /**
     * Takes a letter back: it leaves the device at once. Resolves when the letter isn't being sent
     * any more; false when it wasn't here.
     */
    async drop(letter: Own): Promise<boolean> {
      const removal = remove(letter);
      await underWay.get(lineOfLetter(letter));
      return removal;
    },

    /** Whether the letter is still here; then it waits, or was refused. */
    isHeld,

    /** Whether the app may close without losing the letter. */
    isSafe: (letter: Own): boolean => onDevice.has(letter) || arrived.has(letter),
  };
}
