import { storage } from './storage';

/** The server's clock and this phone's clock at the moment when an answer came. */
interface Contact {
  server: number;
  phone: number;
}

const KEY = 'serverTime';
const SECOND = 1000;
const LONGEST_WAY = 120_000;

const keep = (server: number) => storage.set(KEY, { server, phone: Date.now() } satisfies Contact);

/**
 * The server's time, as far as this phone can tell it. The phone's own clock may be wrong, and an empty
 * battery puts it back by years: it only says how much time has passed since the last answer.
 */
export function serverTime(): number {
  const contact = storage.get<Contact>(KEY);
  return contact ? contact.server + Math.max(0, Date.now() - contact.phone) : Date.now();
}

/** Takes over the time that an answer of our server names. */
export function keepServerTime(told: number): void {
  const lead = serverTime() - told;
  // Up to two minutes behind our time, the answer was slow: keep ours. If it is further behind,
  // this phone's clock was ahead once: take the server's.
  if (lead < 0 || lead > LONGEST_WAY || !storage.get(KEY)) keep(told);
}

/**
 * The server's time for something that is made now: never before what the server has told, nor the
 * same twice.
 */
export function newServerTime(): number {
  const time = serverTime() + 1;
  keep(time);
  // Answers name whole seconds: the server may already be almost a second further.
  return time + SECOND;
}
