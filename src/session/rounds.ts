import { watch } from 'vue';
import { bus } from '@/platform/bus';
import { isOnline, onNetworkChange } from '@/platform/network';
import { appVisible } from '@/runtime/appVisible';

/** When what waits is sent: with each network that comes, each sign-in, and now and then. */
type Round = () => Promise<void>;

const rounds: Round[] = [];
let hasBegun = false;

const sendAll = (): void => rounds.forEach((round) => void round());

/** The network may be back, or whoever couldn't take something can by now, and nobody tells. */
const PAUSE = 30_000;
let again: ReturnType<typeof setTimeout> | undefined;

/** Something has to wait: it is tried again, however it was sent. */
export function tryAgainSoon(): void {
  if (!hasBegun) return;
  again ??= setTimeout(() => {
    again = undefined;
    if (isOnline()) sendAll();
  }, PAUSE);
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
