import type { LyricLine } from './catalogue';

type Timed = readonly Pick<LyricLine, 'time'>[];

/** The line that is sung at `time`; before the first line it stays `current`. */
export function sungLine(lines: Timed, time: number, current: number): number {
  const line = lines.findLastIndex((each) => each.time <= time);
  return line < 0 ? current : line;
}

/** The same for a song with some untimed lines (time 0): those after a gap are never reached. */
export function timedLine(lines: Timed, time: number, current: number): number {
  const hasBegun = (line: Timed[number]) => line.time !== 0 && line.time <= time;
  const first = lines.findIndex(hasBegun);
  if (first < 0) return current;
  const next = lines.findIndex((line, place) => place > first && !hasBegun(line));
  return (next < 0 ? lines.length : next) - 1;
}

/** The next line while nothing plays; after the last comes the first. */
export const nextLine = (lines: Timed, current: number): number =>
  current >= 0 && current < lines.length - 1 ? current + 1 : 0;
