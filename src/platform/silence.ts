export interface Silence {
  /** Something has moved; the next silence may be so many times as long. */
  broken: (patience?: number) => void;
  /** The transfer has ended. */
  over: () => void;
}

/** Calls `end` when nothing has moved for so many milliseconds, however long the whole takes. */
export function watchSilence(limit: number, end: () => void): Silence {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const over = () => clearTimeout(timer);
  const broken = (patience = 1) => {
    over();
    timer = setTimeout(end, limit * patience);
  };
  broken();
  return { broken, over };
}

/** What a device takes over at most before it has left, and what leaves meanwhile at the slowest. */
const MOST_UNSEEN = 1_000_000;
const SLOWEST = 250_000;

/**
 * How much more patience an upload needs, by the bytes that the device has taken over: on a slow line
 * the last of them are long on their way, and nobody sees them leave.
 */
export const patienceFor = (sent: number): number => 1 + Math.min(sent, MOST_UNSEEN) / SLOWEST;
