/**
 * Milliseconds without any data after which a file is given up, and so is an answer that the server
 * gives in its place.
 */
export const FILE_PATIENCE = 15_000;

export interface Silence {
  /** Data has moved: the wait begins anew, `patience` times as long. */
  broken: (patience?: number) => void;
  /** The transfer has ended. */
  over: () => void;
}

let isLineTaken = () => false;

/** While `isTaken` holds, something else uses up the line, and no silence counts. */
export function excuseSilence(isTaken: () => boolean): void {
  isLineTaken = isTaken;
}

/** The parts in which a wait is counted. */
const PARTS = 15;

/**
 * Calls `end` when nothing has moved for `limit` milliseconds, however long the whole takes. The time
 * for which a phone sleeps counts as one part at most: its transfers may go on when it wakes.
 */
export function watchSilence(limit: number, end: () => void): Silence {
  let left = PARTS;
  const timer = setInterval(() => {
    if (isLineTaken()) left = Math.max(left, PARTS);
    else if (--left <= 0) {
      over();
      end();
    }
  }, limit / PARTS);
  const over = () => clearInterval(timer);
  const broken = (patience = 1) => {
    left = PARTS * patience;
  };
  return { broken, over };
}

/**
 * Bytes that a device buffers at most before they are sent, and that a slow line sends within one
 * `limit`.
 */
const MOST_UNSEEN = 1_000_000;
const SLOWEST = 250_000;

/**
 * How many times longer an upload may stand still. `sent` also counts bytes that the device has
 * only buffered: on a slow line they leave late, and without a sign.
 */
export const patienceFor = (sent: number): number => 1 + Math.min(sent, MOST_UNSEEN) / SLOWEST;
