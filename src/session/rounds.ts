import { watch } from 'vue';
import { bus } from '@/platform/bus';
import { isOnline, onNetworkChange } from '@/platform/network';
import { appVisible } from '@/runtime/appVisible';

/** When what waits is sent: with each network that comes, each sign-in, and now and then. */
type Round = () => Promise<void>;

const rounds: Round[] = [];
let hasBegun = false;

const sendAll = (): void => rounds.forEach((round) => void round());

/**
 * The network may be back, or whoever couldn't take something can by now, and nobody tells. Each
 * further try costs a phone's data: the pauses grow until something gets through.
 */
const PAUSE = { first: 30_000, longest: 3_600_000 };
let pause = PAUSE.first;
let again: ReturnType<typeof setTimeout> | undefined;

/** Something has to wait: it is tried again, however it was sent. */
export function tryAgainSoon(): void {
  if (!hasBegun) return;
  again ??= setTimeout(() => {
    again = undefined;
    pause = Math.min(pause * 2, PAUSE.longest);
    if (isOnline()) sendAll();
  }, pause);
}

/** After an outage what else waits may get through as well: it goes at once. */
export function somethingWasSent(): void {
  if (pause === PAUSE.first) return;
  pause = PAUSE.first;
  clearTimeout(again);
  again = undefined;
  sendAll();
}

export function addRound(round: Round): void {
  rounds.push(round);
  if (hasBegun) void round();
}

/** From now on nothing waits for longer than it must. */
export function sendWhenPossible(): void {
  hasBegun = true;
  sendAll();
  onNetworkChange((online) => online && sendAll());
  bus.on('loginStateChanged', sendAll);
  watch(appVisible, (visible) => visible && sendAll());
}
