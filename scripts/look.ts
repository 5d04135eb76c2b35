/**
 * `npm run look -- <route> [options]`: a screen as people see it, in Chinese, English and Arabic side
 * by side in one picture, and what the page complained of.
 *
 *   --study <code>   the study language
 *   --member         signed in; --admin: as an administrator
 *   --languages a,b  other interface languages; "all": every one, several rows of them
 *   --tap <selector> taps there first (may stand several times); --type <text> types into what has
 *                    the focus and --press <key> presses a key, all in the order in which they stand
 *   --full           the whole length of the page, not only what the phone shows
 *   --to <file>      where the picture goes; test-results/look.png without it
 */
import { chromium, type Page } from '@playwright/test';
import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { parseArgs } from 'node:util';
import { AGREED, signInMember, store } from '../e2e/device';
import playwright from '../playwright.config';
import { APP_LANGUAGES } from '../src/i18n/languages';
import { findChromium, needBrowser } from './chromium.mjs';
import { startTestServer } from '../server/testing';

const { values, positionals, tokens } = parseArgs({
  allowPositionals: true,
  tokens: true,
  options: {
    study: { type: 'string' },
    member: { type: 'boolean' },
    admin: { type: 'boolean' },
    languages: { type: 'string', default: 'zh-CN,en,ar' },
    tap: { type: 'string', multiple: true },
    type: { type: 'string', multiple: true },
    press: { type: 'string', multiple: true },
    full: { type: 'boolean' },
    to: { type: 'string', default: 'test-results/look.png' },
  },
});
const route = (positionals[0] ?? 'pages/index/index').replace(/^\//, '');
const LONGEST_ROW = 9;
const { viewport, launchOptions } = playwright.use ?? {};
const { width, height } = viewport ?? { width: 390, height: 844 };

async function settle(page: Page) {
  await page.waitForLoadState('networkidle').catch(() => undefined);
  await page.evaluate(() => document.fonts.ready);
  await page.waitForTimeout(700);
}

/** Makes the viewport as high as the page's content. */
async function unroll(page: Page) {
  const body = page.locator('.page:visible .page-body').last();
  const hidden = await body.evaluate((element) => element.scrollHeight - element.clientHeight);
  await page.setViewportSize({ width, height: Math.min(height + hidden, 6000) });
  await settle(page);
}

needBrowser();
const server = await startTestServer();
const browser = await chromium.launch({ ...launchOptions, executablePath: findChromium() });
const member =
  values.member || values.admin
    ? await signInMember(server, { administrator: values.admin })
    : undefined;
const pictures: Buffer[] = [];
const languages =
  values.languages === 'all' ? APP_LANGUAGES.map(({ code }) => code) : values.languages.split(',');

for (const language of languages) {
  const context = await browser.newContext({ ...playwright.use, baseURL: server.url });
  await store(context, {
    ...(member?.stored ?? AGREED),
    app_language: language,
    ...(values.study && { currentLanguage: values.study }),
  });
  const page = await context.newPage();
  const complain = (text: string) => console.log(`${language}: ${text}`);
  page.on('pageerror', (error) => complain(error.stack ?? error.message));
  page.on('console', (message) => message.type() === 'error' && complain(message.text()));
  page.on('response', (answer) => {
    if (answer.status() >= 400) complain(`${answer.status()} ${decodeURI(answer.url())}`);
  });
  await page.goto(`/#/${route}`);
  await settle(page);
  for (const token of tokens) {
    if (token.kind !== 'option' || !token.value) continue;
    if (token.name === 'tap') await page.locator(token.value).first().click({ timeout: 5000 });
    else if (token.name === 'type') await page.keyboard.type(token.value);
    else if (token.name === 'press') await page.keyboard.press(token.value);
    else continue;
    await settle(page);
  }
  if (values.full) await unroll(page);
  pictures.push(await page.screenshot());
  await context.close();
}

const sheet = await browser.newPage({
  viewport: { width: (width + 12) * Math.min(pictures.length, LONGEST_ROW), height },
});
await sheet.setContent(
  `<body style="margin:0;display:flex;flex-wrap:wrap;gap:12px;align-items:start;background:#888">${pictures
    .map((picture) => `<img src="data:image/png;base64,${picture.toString('base64')}">`)
    .join('')}`,
);
mkdirSync(dirname(values.to), { recursive: true });
await sheet.screenshot({ path: values.to, fullPage: true });
console.log(values.to);
await browser.close();
await server.stop();
