import { computed, shallowRef } from 'vue';
import { bus } from '@/platform/bus';
import { isRefusal, type CallResult } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { isOnline, onNetworkChange } from '@/platform/network';
import { randomBytes, toHex } from '@/platform/random';
import { accountId } from './user';

/** Something on its way to the server. It lies on the device until the server has it. */
export interface Letter<Content> {
  /** Tells it from a newer one that has taken its place. */
  readonly id: string;
  readonly time: number;
  content: Content;
  /** What the server says, where it will never take it. */
  refusal?: string;
}

/**
 * What came of sending something: it waits where the network is missing, or where the server, or
 * whoever answers in its place, can't take it now.
 */
export type Fate = 'sent' | 'offline' | { later: string } | { never: string };
/** It also waits for its owner while another account is signed in. */
export type Outcome = Fate | 'otherAccount';

/** Why the server refuses something that no later try changes. */
const FOR_GOOD: ReadonlySet<string | undefined> = new Set([
  'badInput',
  'tooLarge',
  'fileTooLarge',
  'fileTypeUnsupported',
  'notAdministrator',
  'notFound',
  'projectMissing',
  'textSensitive',
]);

type Answer = Pick<CallResult, 'status' | 'timedOut' | 'reason' | 'message'>;

/** What an answer that is no success means for what was sent. Only our own server refuses. */
export function fateOf(answer: Answer, text = ''): Exclude<Fate, 'sent'> {
  const { status, timedOut, reason, message = text } = answer;
  if (status === 0 && !timedOut) return 'offline';
  if (status === 413 || FOR_GOOD.has(reason)) return { never: message };
  return { later: isRefusal(answer) ? message : '' };
}

/** What the server has to say to something that isn't there yet; empty when it didn't hear of it. */
export function answerIn(outcome: Outcome): string {
  if (typeof outcome === 'string') return '';
  return 'never' in outcome ? outcome.never : outcome.later;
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
  /** Keeps what an earlier version of the app has left in places of its own. */
  takeOver?: (keep: (content: Content) => Promise<unknown>) => Promise<void>;
}

const isWaiting = ({ refusal }: Letter<unknown>): boolean => refusal === undefined;

let isSending = false;
const boxes: (() => Promise<void>)[] = [];
const sendAll = (): void => boxes.forEach((sendWaiting) => void sendWaiting());

/** In the hope that whoever couldn't take something now can then. */
const PAUSE = 60_000;
let again: ReturnType<typeof setTimeout> | undefined;
function tryAgain(): void {
  clearTimeout(again);
  again = setTimeout(() => isOnline() && sendAll(), PAUSE);
}

/** From now on what waits goes with each network that comes, and each sign-in. */
export function sendWhenPossible(): void {
  isSending = true;
  sendAll();
  onNetworkChange((online) => online && sendAll());
  bus.on('loginStateChanged', sendAll);
}

let lastTime = 0;
/** No two letters have the same. */
const newTime = (): number => (lastTime = Math.max(Date.now(), lastTime + 1));

/** Keeps one kind of thing on the device until the server has it, whatever comes between. */
export function outbox<Content>(rules: OutboxRules<Content>) {
  const { name, keyOf, ownerOf, lineOf, join, send, takeOver } = rules;
  type Own = Letter<Content>;

  const prefix = `outbox_${name}_`;
  const placeOf = (content: Content) => `${prefix}${ownerOf(content) ?? ''}_${keyOf(content)}`;
  const all = shallowRef<ReadonlyMap<string, Own>>(new Map());
  /** For another one there was no room on the device: it ends with the app. */
  const onDevice = new WeakSet<Own>();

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

  /** Takes over what lies on the device. */
  function adopt(place: string, letter?: Own): void {
    if (letter) onDevice.add(letter);
    change(place, letter);
  }

  async function findKept(): Promise<void> {
    const places = (await dataCache.keys()).filter((key) => key.startsWith(prefix));
    const kept = await Promise.all(places.map((place) => dataCache.get<Own>(place)));
    // What was written meanwhile is newer.
    places.forEach((place, index) => {
      const letter = kept[index];
      if (letter && !all.value.has(place)) adopt(place, letter);
    });
    await takeOver?.(store);
  }

  let found: Promise<void> | undefined;
  /** Finds what an earlier run of the app has left. */
  const ready = (): Promise<void> => (found ??= findKept());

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
    if (isKept) onDevice.add(letter);
    return letter;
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
    const newer = await dataCache.removeIf<Own>(place, ({ id }) => id === letter.id);
    if (newer && !all.value.has(place)) adopt(place, newer);
    return true;
  }

  /** False when another tab has sent, deleted or replaced it; a newer one takes its place here. */
  async function isStillWanted(letter: Own): Promise<boolean> {
    if (!isHeld(letter)) return false;
    if (!onDevice.has(letter)) return true;
    const place = placeOf(letter.content);
    const stored = await dataCache.read<Own>(place);
    if (!stored || stored.value?.id === letter.id) return true;
    if (isHeld(letter)) adopt(place, stored.value);
    return false;
  }

  /** It stays the same object: whoever holds it finds it again. */
  async function refuse(letter: Own, refusal: string): Promise<void> {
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
    const isMeant = async () => isOwnerHere(letter) && (await isStillWanted(letter));
    const fate = await send(letter.content, isMeant);
    if (fate === 'sent') await remove(letter);
    else if (!isHeld(letter)) return deliverNewer(letter);
    else if (!isOwnerHere(letter)) return 'otherAccount';
    else if (typeof fate === 'object' && 'never' in fate) await refuse(letter, fate.never);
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

  /** Sends it now, or tells why it waits. */
  function dispatch(letter: Own): Promise<Outcome> {
    const line = lineOfLetter(letter);
    const before = underWay.get(line);
    const sending = before ? before.then(() => deliverInLine(letter)) : deliverInLine(letter);
    underWay.set(line, sending);
    void sending.finally(() => underWay.get(line) === sending && underWay.delete(line));
    return sending;
  }

  /** Those of whoever is here. */
  const letters = computed(() => [...all.value.values()].filter(isOwnerHere));

  /** How often each had to wait: what can't get through doesn't hold up the others. */
  const tries = new WeakMap<Own, number>();
  const triesOf = (letter: Own) => tries.get(letter) ?? 0;

  let round: Promise<void> | undefined;
  /** Sends what waits, one after the other, as long as there is a network. */
  const sendWaiting = (): Promise<void> =>
    (round ??= (async () => {
      await ready();
      const waiting = letters.value
        .filter(isWaiting)
        .sort((one, other) => triesOf(one) - triesOf(other) || one.time - other.time);
      for (const letter of waiting) {
        const outcome = await dispatch(letter);
        if (outcome === 'offline' || outcome === 'otherAccount') return;
        if (outcome === 'sent' || !isWaiting(letter)) continue;
        tries.set(letter, triesOf(letter) + 1);
        tryAgain();
      }
    })().finally(() => (round = undefined)));

  boxes.push(sendWaiting);
  if (isSending) void sendWaiting();

  return {
    letters,
    ready,
    put,
    send: dispatch,
    sendWaiting,

    /** Takes it back; false when the server has it already. */
    async drop(letter: Own): Promise<boolean> {
      await underWay.get(lineOfLetter(letter));
      return remove(letter);
    },

    /** Whether it is still here; then it waits, or was refused. */
    isHeld,

    /** Whether the app may close without losing it. */
    isSafe: (letter: Own): boolean => onDevice.has(letter) || !isHeld(letter),
  };
}
