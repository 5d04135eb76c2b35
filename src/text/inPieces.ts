import { promiseTimeout } from '@vueuse/core';

const PIECE = 200;
/** Milliseconds of work after which the browser may answer a touch. */
const TASK = 16;

/** Works through a long list piece by piece; in between the screen can move. */
export async function inPieces<T>(
  list: readonly T[],
  work: (piece: readonly T[]) => void,
): Promise<void> {
  let begun = performance.now();
  for (let from = 0; from < list.length; from += PIECE) {
    if (performance.now() - begun >= TASK) {
      await promiseTimeout(0);
      begun = performance.now();
    }
    work(list.slice(from, from + PIECE));
  }
}
