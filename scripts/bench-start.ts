/** How soon a newcomer sees the first card, on a processor slowed four times. */
import { chromium } from '@playwright/test';
import playwright from '../playwright.config';
import { startTestServer } from '../server/testing';

const RUNS = 5;

const server = await startTestServer();
const browser = await chromium.launch(playwright.use?.launchOptions);
const times: number[] = [];
let scripts = 0;

for (let run = 0; run < RUNS; run++) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    locale: 'zh-CN',
    serviceWorkers: 'block',
  });
  await context.addInitScript(() => localStorage.setItem('privacyAgreed', 'true'));
  const page = await context.newPage();
  const client = await context.newCDPSession(page);
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await page.goto(server.url, { waitUntil: 'commit' });
  const { time, size } = await page.evaluate(async () => {
    while (!document.querySelector('.ios-card-active .ios-word-character')) {
      await new Promise(requestAnimationFrame);
    }
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const code = loaded.filter(({ name }) => name.endsWith('.js'));
    return {
      time: performance.now(),
      size: code.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
    };
  });
  times.push(time);
  scripts = size;
  await context.close();
}

times.sort((a, b) => a - b);
console.log(
  `first card: ${times[Math.floor(RUNS / 2)]?.toFixed(0)} ms, ${(scripts / 1000).toFixed(0)} kB of JavaScript`,
);
await browser.close();
await server.stop();
