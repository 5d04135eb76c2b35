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
  /** Tells it from a newer one that has taken its place. */
  readonly id: string;
  readonly time: number;
  content: Content;
  /** Why the server will never take it. */
  refusal?: Why;
}

export interface OutboxRules<Content> {
  /** What is sent; it names the places on the device, too. */
  name: string;
  /** A newer one takes the place of an older one with the same key. */
  keyOf: (content: Content) => string;
  /** The account that it goes in; what is nobody's goes in any, and without one. */
  ownerOf: (content: Content) => string | undefined;
  /** Those of one owner and line arrive in the order in which they were written. */
  lineOf?: (content: Content) => string;
  /** Adds what is new to what still waits under the same key, and may have come from another tab. */
  join?: (waiting: Content, added: Content) => Content;
  /** Sends it; `isMeant` tells between two calls whether it still is to be sent. */
  send: (content: Content, isMeant: () => Promise<boolean>) => Promise<Fate>;
  /**
   * What an earlier version of the app has left in places of its own. Each is forgotten when all of it
   * lies here, or is sent where the device has no room for it.
   */
  leftBefore?: () => Promise<{ contents: readonly Content[]; forget: () => unknown }[]>;
}

const isWaiting = ({ refusal }: Letter<unknown>): boolean => refusal === undefined;

/** A network that is there may be dead. */
const MOST_UNANSWERED = 3;

let lastTime = 0;
/** No two letters have the same, and a clock that is put right changes no order. */
const newTime = (): number => (lastTime = Math.max(Date.now(), lastTime + 1));

/** Keeps one kind of thing on the device until the server has it, whatever comes between. */
export function outbox<Content>(rules: OutboxRules<Content>) {
  const { name, keyOf, ownerOf, lineOf, join, send, leftBefore } = rules;
  type Own = Letter<Content>;

  const prefix = `outbox_${name}_`;
  const placeOf = (content: Content) => `${prefix}${ownerOf(content) ?? ''}_${keyOf(content)}`;
  const all = shallowRef<ReadonlyMap<string, Own>>(new Map());
  /** For another one there was no room on the device: it ends with the app. */
  const onDevice = shallowReactive(new WeakSet<Own>());
  /** The server has them. */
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

  /** From now on the browser should take care of it, too. */
  function noteKept(letter: Own): void {
    onDevice.add(letter);
    keepStorage();
  }

  /** Takes over what lies on the device. */
  function adopt(place: string, letter?: Own): void {
    if (letter) {
      noteKept(letter);
      lastTime = Math.max(lastTime, letter.time);
    }
    change(place, letter);
  }

  /** Another tab may have left something too. What is here already, with its sounds, isn't read again. */
  async function findKept(): Promise<void> {
    const isNew = (key: string) => key.startsWith(prefix) && !all.value.has(key);
    const places = (await dataCache.keys()).filter(isNew);
    const kept = await Promise.all(places.map((place) => dataCache.get<Own>(place)));
    // What was written meanwhile is newer.
    places.forEach((place, index) => {
      const letter = kept[index];
      if (letter && !all.value.has(place)) adopt(place, letter);
    });
  }

  let found: Promise<void> | undefined;
  /** Finds what an earlier run of the app has left. */
  const ready = (): Promise<void> => (found ??= findKept().then(takeOver));

  /** Clears its place on the device; gives what another tab has put there since. */
  const clearPlace = (letter: Own): Promise<Own | undefined> =>
    dataCache.removeIf<Own>(
      placeOf(letter.content),
      // Where it found no room an older one may lie, which would take its place.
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
    // What it would have been joined to is no older choice, but may be all that is left of it.
    else if (!join) await clearPlace(letter);
    return letter;
  }

  /** Where a letter without room on the device still lies. */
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

  /** Keeps something until it is sent. */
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

  /** False when another tab has sent, deleted or replaced it; a newer one takes its place here. */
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

  /** Notes what the server says to it. It stays the same object: whoever holds it finds it again. */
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

  /** What was written before it in its line goes first, and holds it up while it must wait. */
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

  /** How often each had to wait: what can't get through doesn't hold up the others. */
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

  /** Sends it now, or tells why it waits. One that was refused is tried once more. */
  async function sendNow(letter: Own): Promise<Outcome> {
    if (!isWaiting(letter)) await note(letter);
    return dispatch(letter);
  }

  /** Those of whoever is here. */
  const letters = computed(() => [...all.value.values()].filter(isOwnerHere));

  async function sendRound(): Promise<void> {
    await ready();
    await findKept();
    // At random, so that those in front aren't the same each time that the app opens.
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

  /** One round at a time for each account: who comes back doesn't wait for another one's. */
  const rounds = new Map<string | undefined, Promise<void>>();
  /** Sends what waits, one after the other. */
  function sendWaiting(): Promise<void> {
    const account = accountId();
    const round = rounds.get(account) ?? sendRound().finally(() => rounds.delete(account));
    rounds.set(account, round);
    return round;
  }
  addRound(sendWaiting);

  return {
    letters,
    ready,
    put,
    send: sendNow,
    sendWaiting,

    /**
     * Takes it back: it goes from the device at once. Resolves when nothing of it is under way any
     * more; false when it wasn't here.
     */
    async drop(letter: Own): Promise<boolean> {
      const removal = remove(letter);
      await underWay.get(lineOfLetter(letter));
      return removal;
    },

    /** Whether it is still here; then it waits, or was refused. */
    isHeld,

    /** Whether the app may close without losing it. */
    isSafe: (letter: Own): boolean => onDevice.has(letter) || arrived.has(letter),
  };
}
