/** Stands between the ways in which an English word is written in Chinese. */
export const JOINT = ' / ';

/** The ways to write a word, each by itself. A line break is a blank like any other. */
export const writingsOf = (written = ''): string[] =>
  written
    .replace(/\s+/g, ' ')
    .split(JOINT)
    .map((part) => part.trim())
    .filter(Boolean);
