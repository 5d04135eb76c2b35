import { once } from 'node:events';
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { appIsKept, expect, test as base } from './fixtures';

interface Network {
  url: string;
  /** It takes whatever is sent, and answers nothing. */
  isDead: boolean;
  /** What the server says in place of a text. */
  renew: (path: string, body: string) => string;
}

/** The app behind a network that a test can change. */
const test = base.extend<{ network: Network }>({
  network: async ({ server }, use) => {
    const network: Network = { url: '', isDead: false, renew: (_path, body) => body };
    const front = createServer((asked, answer) => {
      if (network.isDead) return;
      const { method, url = '' } = asked;
      const headers = { ...asked.headers, 'accept-encoding': 'identity' };
      const forwarded = request(server.url + url, { method, headers }, async (given) => {
        const isRenewed = url === '/' || url === '/sw.js';
        if (isRenewed) {
          const { 'content-type': type } = given.headers;
          answer.writeHead(given.statusCode!, {
            'content-type': type,
            'cache-control': 'no-cache',
          });
          answer.end(network.renew(url, await text(given)));
        } else {
          answer.writeHead(given.statusCode!, given.headers);
          given.pipe(answer);
        }
      });
      asked.pipe(forwarded);
    });
    await once(front.listen(0, '127.0.0.1'), 'listening');
    network.url = `http://127.0.0.1:${(front.address() as AddressInfo).port}`;
    await use(network);
    front.closeAllConnections();
    front.close();
  },
  baseURL: async ({ network }, use) => use(network.url),
});

test.use({ serviceWorkers: 'allow' });

test('the app opens over a dead network, with the emblem of a language never studied', async ({
  page,
  network,
}) => {
  await page.goto('/');
  await appIsKept(page);
  network.isDead = true;
  await page.reload({ waitUntil: 'commit' });
  await expect(page.locator('.ios-card-active')).toBeVisible({ timeout: 4000 });
  const isFaceShown = () => page.evaluate(() => document.fonts.check('1em Nushu', '𛆁'));
  await expect.poll(isFaceShown, { timeout: 4000 }).toBe(true);

  await page.evaluate(() => localStorage.setItem('currentLanguage', '"zangyu"'));
  await page.reload({ waitUntil: 'commit' });
  const emblem = page.getByRole('link', { name: '语言' }).getByRole('presentation');
  await expect(emblem).toHaveAttribute('src', '/static/images/zangyu.png', { timeout: 4000 });
  await expect(emblem).not.toHaveJSProperty('naturalWidth', 0, { timeout: 4000 });
});

test('a newer page is kept with all its files or not at all, and faces in use go along', async ({
  page,
  network,
}) => {
  await page.goto('/');
  await appIsKept(page);
  /** What becomes of the version that the server has now. */
  const update = () =>
    page.evaluate(async () => {
      const registration = await navigator.serviceWorker.ready;
      const found = new Promise((resolve) => (registration.onupdatefound = resolve));
      await registration.update();
      await found;
      const worker = registration.installing!;
      return new Promise<string>((resolve) => {
        worker.onstatechange = () => resolve(worker.state);
      });
    });
  const renewWorker = (name: string, body: string) => body.replace(/tarmelo-\w+/, name);

  network.renew = (path, body) =>
    path === '/' ? body.replace(/index-[^.]+/, 'index-newer') : renewWorker('tarmelo-half', body);
  expect(await update()).toBe('redundant');

  network.renew = (path, body) => (path === '/' ? body : renewWorker('tarmelo-whole', body));
  expect(await update()).toBe('installed');
  const faces = await page.evaluate(async () => {
    const kept = await (await caches.open('tarmelo-whole')).keys();
    return kept.map(({ url }) => new URL(url).pathname).filter((path) => /fonts/.test(path));
  });
  expect(faces).toContain('/static/fonts/Nushu.woff2');

  // The server has the texts of further languages under other names by now.
  const askForGerman = async () => (await fetch('/assets/catalogues/de.older.js')).status;
  expect(await page.evaluate(askForGerman)).toBe(200);
});
