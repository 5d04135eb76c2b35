/**
 * How soon somebody sees what he opens, on a processor slowed four times: the first card, the same on
 * a slow mobile network, and the screens that are used most.
 */
import { chromium, type Browser } from '@playwright/test';
import playwright from '../playwright.config';
import { AGREED, signInMember, store } from '../e2e/device';
import { startTestServer } from '../server/testing';

const RUNS = 5;
const SLOW_NETWORK = {
  offline: false,
  latency: 150,
  downloadThroughput: 200_000,
  uploadThroughput: 90_000,
};

/** Each with what stands there when it can be used. */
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
// While somebody drives it, the engine would read the whole code a second time.
const browser = await chromium.launch({
  ...playwright.use?.launchOptions,
  args: [
    ...(playwright.use?.launchOptions?.args ?? []),
    '--js-flags=--no-enable-lazy-source-positions',
  ],
});
const { stored } = await signInMember(server);

/**
 * Opens an address on a phone that the app hasn't run on yet; gives the milliseconds until it is there
 * and until it is painted, and the code's size.
 */
async function open(phones: Browser, path: string, shown: string, network?: typeof SLOW_NETWORK) {
  const context = await phones.newContext({
    viewport: { width: 390, height: 844 },
    locale: 'zh-CN',
    serviceWorkers: 'block',
  });
  await store(context, path ? stored : AGREED);
  const page = await context.newPage();
  const client = await context.newCDPSession(page);
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  if (network) await client.send('Network.emulateNetworkConditions', network);
  await page.goto(`${server.url}/${path && `#/${path}`}`, { waitUntil: 'commit' });
  const found = await page.evaluate(async (selector) => {
    while (!document.querySelector(selector)) await new Promise(requestAnimationFrame);
    const time = performance.now();
    // Runs behind the frame that shows it.
    await new Promise((resolve) => setTimeout(resolve));
    const painted = performance.now();
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const code = loaded.filter(({ name }) => name.endsWith('.js'));
    const size = code.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
    return { time, painted, size, files: code.length };
  }, shown);
  await context.close();
  return found;
}

async function measure(name: string, ...opening: [string, string, typeof SLOW_NETWORK?]) {
  const runs = [];
  for (let run = 0; run < RUNS; run++) runs.push(await open(browser, ...opening));
  const { time, painted, size, files } = runs.sort((one, other) => one.time - other.time)[
    RUNS >> 1
  ]!;
  const code = `${(size / 1000).toFixed(0)} kB of JavaScript in ${files} files`;
  console.log(`${name}: ${time.toFixed(0)} ms, painted ${painted.toFixed(0)} ms, ${code}`);
}

const CARD = '.ios-card-active .ios-word-character';
await measure('first card', '', CARD);
await measure('first card on a slow network', '', CARD, SLOW_NETWORK);
for (const [path, shown] of Object.entries(SCREENS)) await measure(path, path, shown);
await browser.close();
await server.stop();
