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
