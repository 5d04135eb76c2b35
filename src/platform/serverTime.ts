import { storage } from './storage';

/** The server's clock and this phone's clock at the same moment. */
interface Contact {
  server: number;
  phone: number;
  /** A server has answered; until then its time is taken from the phone's clock. */
  isTold?: boolean;
}

const KEY = 'serverTime';
const SECOND = 1000;
const LONGEST_WAY = 120_000;

const contactOf = () => storage.get<Contact>(KEY);

const keep = (server: number, isTold: boolean) =>
  storage.set(KEY, { server, phone: Date.now(), isTold } satisfies Contact);

/** Whether a server has ever told this phone the time. */
export const isServerTimeKnown = (): boolean => contactOf()?.isTold === true;

/**
 * The server's time, as far as this phone can tell it. The phone's own clock may be wrong, and an empty
 * battery puts it back by years: it only says how much time has passed since the last answer.
 */
export function serverTime(): number {
  const contact = contactOf();
  return contact ? contact.server + Math.max(0, Date.now() - contact.phone) : Date.now();
}

/** Takes over the time that an answer of our server names. */
export function keepServerTime(told: number): void {
  const contact = contactOf();
  const lead = serverTime() - told;
  // Up to two minutes behind our time, the answer was slow: keep ours. If it is further behind,
  // this phone's clock was ahead once: take the server's.
  if (lead < 0 || lead > LONGEST_WAY || !contact) keep(told, true);
  else if (!contact.isTold) keep(serverTime(), true);
}

/**
 * The server's time for something that is made now: never before what the server has told, nor the
 * same twice.
 */
export function newServerTime(): number {
  const time = serverTime() + 1;
  keep(time, isServerTimeKnown());
  // Answers name whole seconds: the server may already be almost a second further.
  return time + SECOND;
}
