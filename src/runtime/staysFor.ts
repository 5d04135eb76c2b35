import { promiseTimeout } from '@vueuse/core';
import { topPage } from './pages';

/**
 * Leaves time to read a message, or for something to end; false when the user has gone on to
 * another page meanwhile: then he isn't called back, nor led further.
 */
export async function staysFor(
  time: number | Promise<unknown>,
  page = topPage.value,
): Promise<boolean> {
  await (typeof time === 'number' ? promiseTimeout(time) : time);
  return topPage.value === page;
}
