import { test as base, type Page } from '@playwright/test';
import { startTestServer, type TestServer } from '../server/testing';
import { AGREED, store } from './device';

interface Options {
  /** What the device's storage holds before the app starts. */
  stored: Record<string, unknown>;
}

/** Each worker has a server of its own, with the built app and an empty database. */
export const test = base.extend<Options, { server: TestServer }>({
  server: [
    async ({}, use) => {
      const server = await startTestServer();
      await use(server);
      await server.stop();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ server }, use) => use(server.url),
  stored: [AGREED, { option: true }],
  context: async ({ context, stored }, use) => {
    await store(context, stored);
    await use(context);
  },
});

export { expect } from '@playwright/test';

/** The page on top of the stack; others stay in the document, hidden. */
export const shownPage = (page: Page, route?: string) =>
  page.locator(`.page${route ? `[data-route="${route}"]` : ''}:visible`);

/** Waits, in the page itself, for what may be gone before a busy machine looks again. */
export const glimpse = (page: Page, selector: string, text = ''): Promise<unknown> =>
  page.waitForFunction(
    ([selector, text]) =>
      [...document.querySelectorAll(selector)].some((one) => one.textContent.includes(text)),
    [selector, text] as const,
  );

export async function pullDown(page: Page, from = 150) {
  // A page that has just opened takes no touch for a moment.
  await shownPage(page).click({ trial: true });
  const client = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    client.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: y === undefined ? [] : [{ x: 200, y }],
    });
  await touch('touchStart', from);
  for (let way = 20; way <= 300; way += 40) await touch('touchMove', from + way);
  await touch('touchEnd');
}
