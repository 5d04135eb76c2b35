import { promiseTimeout } from '@vueuse/core';

const PIECE = 200;
/** Milliseconds of work after which the browser may answer a touch. */
const TASK = 16;

/** Makes a function that is called between two steps of long work: in it the screen can move, if it is time. */
export function pauses(): () => Promise<void> {
  let begun = performance.now();
  return async () => {
    if (performance.now() - begun < TASK) return;
    await promiseTimeout(0);
    begun = performance.now();
  };
}

/** Works through a long list piece by piece. */
export async function inPieces<T>(
  list: readonly T[],
  work: (piece: readonly T[]) => void,
): Promise<void> {
  const pause = pauses();
  for (let from = 0; from < list.length; from += PIECE) {
    await pause();
    work(list.slice(from, from + PIECE));
  }
}
