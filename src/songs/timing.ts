import type { LyricLine } from './catalogue';

type Timed = readonly Pick<LyricLine, 'time'>[];

/** The line that is sung at a time; before the first one the line stays that was `current`. */
export function sungLine(lines: Timed, time: number, current: number): number {
  const line = lines.findLastIndex((each) => each.time <= time);
  return line < 0 ? current : line;
}

/** The same for a song that may be timed in part: only what stands before a gap is followed. */
export function timedLine(lines: Timed, time: number, current: number): number {
  const hasBegun = (line: Timed[number]) => line.time !== 0 && line.time <= time;
  const first = lines.findIndex(hasBegun);
  if (first < 0) return current;
  const next = lines.findIndex((line, place) => place > first && !hasBegun(line));
  return (next < 0 ? lines.length : next) - 1;
}

/** Line after line while nothing plays, and from the last one back to the first. */
export const nextLine = (lines: Timed, current: number): number =>
  current >= 0 && current < lines.length - 1 ? current + 1 : 0;
