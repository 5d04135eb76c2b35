/**
 * A text that keeps its own direction in the middle of another one, as in `bdi`: in Arabic, a mark
 * at its end would jump to its other side.
 */
export const isolated = (text: string): string => `\u2068${text}\u2069`;
