/**
 * How soon somebody sees what he opens, on a processor slowed four times: the first card, the same on
 * a slow mobile network and on phones that have the app, and the screens that are used most.
 */
import { chromium, type BrowserContext } from '@playwright/test';
import playwright from '../playwright.config';
import { AGREED, signInMember, store } from '../e2e/device';
import { appIsKept } from '../e2e/fixtures';
import { startNetwork, type Line } from '../e2e/network';
import { startTestServer } from '../server/testing';

const RUNS = 5;
const SLOW_NETWORK = {
  offline: false,
  latency: 150,
  downloadThroughput: 200_000,
  uploadThroughput: 90_000,
};

/** Lines of `startNetwork()`: the browser's own slow network doesn't slow a service worker. */
const LINES: Readonly<Record<string, Line | undefined>> = {
  'a fast line': { delay: 0, width: Infinity },
  'slow 4G': { delay: 75, width: 200_000 },
  '3G': { delay: 200, width: 50_000 },
  '2G': { delay: 400, width: 12_000 },
  'a dead line': undefined,
};

/** The screens, each with a selector for what is there when it can be used. */
const SCREENS: Readonly<Record<string, string>> = {
  'pages/level/list': '.page-body button svg, .page-body li',
  'pages/index/language': '.page-body button img',
  'pages/mine/mine': '.page-body li',
  'pages/dict/zangyuvue': '.dictionary-row',
  'pages/wordDetail/zangyu?word=ང': 'h2.headword',
  'pages/memo/kangxi': '.page-body .glyph',
  'pages/enter/index': '.sheet',
  'pages/read/translators': '.page-body button',
  'pages/yinpin/language-management': '.page-body button',
  'pages/level/choose?nodeId=node1-1-3&level=node1-1-3': '.question h2',
};

const server = await startTestServer();
// Without this flag the engine reads all code a second time while the browser is remote-controlled.
const browser = await chromium.launch({
  ...playwright.use?.launchOptions,
  args: [
    ...(playwright.use?.launchOptions?.args ?? []),
    '--js-flags=--no-enable-lazy-source-positions',
  ],
});
const { stored } = await signInMember(server);

interface Opening {
  path?: string;
  shown: string;
  network?: typeof SLOW_NETWORK;
}

const newPhone = (serviceWorkers: 'allow' | 'block') =>
  browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'zh-CN', serviceWorkers });

/**
 * Opens an address; gives the milliseconds until it is there and until it is painted, and the code's
 * size.
 */
async function open(phone: BrowserContext, url: string, { shown, network }: Opening) {
  const page = await phone.newPage();
  const client = await phone.newCDPSession(page);
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  if (network) await client.send('Network.emulateNetworkConditions', network);
  await page.goto(url, { waitUntil: 'commit' });
  const found = await page.evaluate(async (selector) => {
    while (!document.querySelector(selector)) await new Promise(requestAnimationFrame);
    const time = performance.now();
    // Runs after the frame that shows the element.
    await new Promise((resolve) => setTimeout(resolve));
    const painted = performance.now();
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const code = loaded.filter(({ name }) => name.endsWith('.js'));
    const size = code.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
    return { time, painted, size, files: code.length };
  }, shown);
  await page.close();
  return found;
}

async function measure(name: string, run: () => ReturnType<typeof open>) {
  const runs = [];
  for (let count = 0; count < RUNS; count++) runs.push(await run());
  const { time, painted, size, files } = runs.sort((one, other) => one.time - other.time)[
    RUNS >> 1
  ]!;
  const code = `${(size / 1000).toFixed(0)} kB of JavaScript in ${files} files`;
  console.log(`${name}: ${time.toFixed(0)} ms, painted ${painted.toFixed(0)} ms, ${code}`);
}

/** Measures on a phone that the app hasn't run on yet. */
const measureFirst = (name: string, { path = '', ...opening }: Opening) =>
  measure(name, async () => {
    const phone = await newPhone('block');
    await store(phone, path ? stored : AGREED);
    const found = await open(phone, `${server.url}/${path && `#/${path}`}`, opening);
    await phone.close();
    return found;
  });

const CARD = '.ios-card-active .ios-word-character';

async function measureKept() {
  const network = await startNetwork(server.url);
  const phone = await newPhone('allow');
  await store(phone, AGREED);
  const page = await phone.newPage();
  await page.goto(network.url);
  await appIsKept(page);
  await page.goto('about:blank');
  const client = await phone.newCDPSession(page);
  await client.send('ServiceWorker.enable');
  for (const [name, line] of Object.entries(LINES)) {
    network.isDead = !line;
    if (line) network.line = line;
    await measure(`first card on a phone that has the app, ${name}`, async () => {
      // As if nobody had used the app for a while.
      await client.send('ServiceWorker.stopAllWorkers');
      return open(phone, network.url, { shown: CARD });
    });
  }
  await phone.close();
  network.end();
}

await measureFirst('first card', { shown: CARD });
await measureFirst('first card on a slow network', { shown: CARD, network: SLOW_NETWORK });
await measureKept();
for (const [path, shown] of Object.entries(SCREENS)) await measureFirst(path, { path, shown });
await browser.close();
await server.stop();
