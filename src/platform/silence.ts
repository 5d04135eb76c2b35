export interface Silence {
  /** Data has moved: the wait begins anew, `patience` times as long. */
  broken: (patience?: number) => void;
  /** The transfer has ended. */
  over: () => void;
}

/** Calls `end` when nothing has moved for `limit` milliseconds, however long the whole takes. */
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
