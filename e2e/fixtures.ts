import { expect, test as base, type BrowserContext, type Page, type Route } from '@playwright/test';
import { startTestServer, type TestServer } from '../server/testing';
import { AGREED, store } from './device';

type Stored = Record<string, unknown>;

interface Fixtures {
  /** What the device's storage holds before the app starts. */
  stored: Stored;
  /** Opens another phone, with this in its storage. */
  openPhone: (stored: Stored) => Promise<Page>;
}

/**
 * Makes `goto` wait for the page that the address opens. Within the running app the browser doesn't
 * wait, and the test's next step would still reach the page before.
 */
function waitForPages(page: Page): Page {
  const load = page.goto.bind(page);
  page.goto = async (url, options) => {
    const isRunning = url.startsWith('/#') && page.url() !== 'about:blank';
    if (isRunning) await page.evaluate((address) => location.assign(address), url);
    else await load(url, options);
    // The app notes in `history.state` which pages it shows.
    if (url !== 'about:blank') await page.waitForFunction(() => history.state);
    return null;
  };
  return page;
}

/** Each worker has a server of its own, with the built app and an empty database. */
export const test = base.extend<Fixtures, { server: TestServer }>({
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
  page: async ({ page }, use) => use(waitForPages(page)),
  openPhone: async ({ browser, baseURL }, use) => {
    const phones: BrowserContext[] = [];
    await use(async (stored) => {
      const context = await browser.newContext({ baseURL });
      phones.push(context);
      await store(context, stored);
      return waitForPages(await context.newPage());
    });
    await Promise.all(phones.map((phone) => phone.close()));
  },
});

export { expect };

/** The page on top of the stack; others stay in the document, hidden. */
export const shownPage = (page: Page, route?: string) =>
  page.locator(`.page${route ? `[data-route="${route}"]` : ''}:visible`);

/** Waits within the page for something that shows only briefly: a slow check would miss it. */
export const glimpse = (page: Page, selector: string, text = ''): Promise<unknown> =>
  page.waitForFunction(
    ([selector, text]) =>
      [...document.querySelectorAll(selector)].some((one) => one.textContent.includes(text)),
    [selector, text] as const,
  );

/** Waits until the phone keeps the app, with the texts and letters that are shown. */
export async function appIsKept(page: Page) {
  const missing = () =>
    page.evaluate(async () => {
      const loaded = performance.getEntriesByType('resource').map(({ name }) => name);
      const ours = loaded.filter((url) => /^\/(assets|static)\//.test(new URL(url).pathname));
      const kept = await Promise.all(ours.map((url) => caches.match(url)));
      return ours.filter((_, place) => !kept[place]);
    });
  await expect.poll(missing, { timeout: 60_000 }).toEqual([]);
}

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

/** Lets the next call of an action reach the server, and loses the answer. */
export const loseAnswer = (page: Page, action: string) => {
  const isMeant = (route: Route) => route.request().postData()?.includes(`"${action}"`);
  let isLost = false;
  return page.route('**/api/call/*', async (route) => {
    if (isLost || !isMeant(route)) return route.fallback();
    isLost = true;
    await route.fetch();
    await route.abort();
  });
};
