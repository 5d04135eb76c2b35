import { watch } from 'vue';
import { bus } from '@/platform/bus';
import { isOnline, onNetworkChange } from '@/platform/network';
import { appVisible } from '@/runtime/appVisible';

/**
 * Sends the waiting letters of one outbox: with each new network, each sign-in, and now and then.
 */
type Round = (isNetworkNew?: boolean) => Promise<void>;

const rounds: Round[] = [];
let hasBegun = false;

const sendAll = (isNetworkNew = false): void => rounds.forEach((round) => void round(isNetworkNew));

/**
 * Nobody tells the app when the server can answer again, so it tries. Each try costs a phone's
 * data: the pauses grow until something gets through.
 */
const PAUSE = { first: 30_000, longest: 3_600_000 };
let pause = PAUSE.first;
let again: ReturnType<typeof setTimeout> | undefined;

/** Plans another try for a letter that has to wait. */
export function tryAgainSoon(): void {
  if (!hasBegun) return;
  again ??= setTimeout(() => {
    again = undefined;
    pause = Math.min(pause * 2, PAUSE.longest);
    if (isOnline()) sendAll();
  }, pause);
}

/** After an outage, the first letter that gets through sends all others at once. */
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

/** Starts the rounds: now, and with each network, each sign-in and each return to the app. */
export function sendWhenPossible(): void {
  hasBegun = true;
  sendAll();
  onNetworkChange((online) => online && sendAll(true));
  bus.on('loginStateChanged', () => sendAll());
  watch(appVisible, (visible) => visible && sendAll());
}
