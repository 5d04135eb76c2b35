import { inspect } from 'node:util';
import { HOUR } from './time';

/** What the log has heard of in this hour: of each subject its details. */
const said = new Map<string, Set<string>>();
let hour = 0;

/** Details that name ids or times are new each time: they would fill the log and the memory. */
const MOST_DETAILS = 5;

/**
 * Whether the log is to hear of something now: only the first time in each hour of the clock, however
 * many calls meet it. A subject with several details is heard of once for each of the first five.
 */
export function isFirstThisHour(subject: string, detail = ''): boolean {
  const current = Math.floor(Date.now() / HOUR);
  if (current !== hour) said.clear();
  hour = current;
  const details = said.get(subject) ?? new Set();
  if (details.has(detail) || details.size === MOST_DETAILS) return false;
  said.set(subject, details.add(detail));
  return true;
}

/** Tells the log of a service that fails, with the whole error: its cause says where it looked. */
export function tellFailure(service: string, error: Error): void {
  if (!isFirstThisHour(service, error.message)) return;
  // An address may hold a password.
  console.error(`${service} fails: ${inspect(error).replace(/\/\/[^\s/]*@/g, '//…@')}`);
}
