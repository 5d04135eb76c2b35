import { HOUR } from './time';

const said = new Set<string>();
let hour = 0;

/**
 * Whether the log is to hear of something now: only the first time in each hour of the clock, however
 * many calls meet it.
 */
export function isFirstThisHour(subject: string): boolean {
  const current = Math.floor(Date.now() / HOUR);
  if (current !== hour) said.clear();
  hour = current;
  if (said.has(subject)) return false;
  said.add(subject);
  return true;
}
