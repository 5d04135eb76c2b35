import { promiseTimeout } from '@vueuse/core';
import { topPage } from './pages';

/**
 * Waits, so that a message can be read or something can end. False when the user has opened another
 * page meanwhile: then the caller must not lead him elsewhere.
 */
export async function staysFor(
  time: number | Promise<unknown>,
  page = topPage.value,
): Promise<boolean> {
  await (typeof time === 'number' ? promiseTimeout(time) : time);
  return topPage.value === page;
}
