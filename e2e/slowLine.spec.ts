import { randomBytes } from 'node:crypto';
import type { Request } from '@playwright/test';
import { signInMember, store } from './device';
import { expect, shownPage, test } from './fixtures';

/** A bitmap of noise, which no browser can compress: some 300 kB as the app sends it. */
function noise(side = 600): Buffer {
  const head = Buffer.alloc(54);
  head.write('BM');
  head.writeUInt32LE(head.length, 10);
  head.writeUInt32LE(40, 14);
  head.writeInt32LE(side, 18);
  head.writeInt32LE(side, 22);
  head.writeUInt16LE(1, 26);
  head.writeUInt16LE(24, 28);
  return Buffer.concat([head, randomBytes(side * side * 3)]);
}

test('a photo arrives however slow the line is, and a silent one is given up', async ({ page }) => {
  await page.clock.install();
  await page.goto('/#/pages/memo/detail?type=kangxi&key=水');
  await shownPage(page).getByRole('button', { name: '反馈错误' }).click();
  const form = shownPage(page, 'pages/feedback/submit');
  await form.click({ trial: true });
  await form.getByRole('textbox', { name: '请描述遇到的问题' }).fill('读音不对');
  const choosing = page.waitForEvent('filechooser');
  await form.getByRole('button', { name: '添加图片' }).click();
  await page.getByRole('button', { name: '同意' }).click();
  await (await choosing).setFiles({ name: 'a.bmp', mimeType: 'image/bmp', buffer: noise() });
  await expect(form.locator('.picked')).toHaveCount(1);

  const client = await page.context().newCDPSession(page);
  const limitUploads = (uploadThroughput: number) =>
    client.send('Network.emulateNetworkConditions', {
      ...{ offline: false, latency: 0, downloadThroughput: -1 },
      uploadThroughput,
    });
  const send = () => form.getByRole('button', { name: '提交反馈' }).click();
  const isUpload = (request: Request) => request.url().includes('/api/upload');

  await limitUploads(1);
  const begun = page.waitForRequest('**/api/upload*');
  const givenUp = page.waitForEvent('requestfailed', isUpload);
  await send();
  await begun;
  // A phone that sleeps meanwhile loses nothing.
  let isGivenUp = false;
  void givenUp.then(() => (isGivenUp = true));
  await page.clock.fastForward('10:00');
  await page.waitForTimeout(500);
  expect(isGivenUp).toBe(false);
  await page.clock.runFor('02:00');
  await givenUp;

  await limitUploads(100_000);
  let isThere = false;
  const arrived = page.waitForEvent('requestfinished', isUpload).then(() => (isThere = true));
  await send();
  let pauses = 0;
  for (; !isThere; pauses++) {
    await page.waitForTimeout(500);
    await page.clock.runFor('00:50');
  }
  await arrived;
  expect(pauses).toBeGreaterThan(3);
  // The message may be over by this clock; the form closes only once the feedback has arrived.
  await expect(shownPage(page, 'pages/memo/detail')).toBeVisible();
});

test.describe('on a line that brings nothing', () => {
  test.use({ stored: {} });

  for (const route of ['pages/level/list', 'pages/yindian/index']) {
    test(`${route} is given up after seconds, not a minute`, async ({ context, page, server }) => {
      const { stored } = await signInMember(server);
      await store(context, stored);
      await page.clock.install();
      await page.route('**/api/call/vocabService', () => {});
      const asked = page.waitForRequest('**/api/call/vocabService');
      await page.goto(`/#/${route}`);
      await asked;
      await page.clock.runFor(20_000);
      await expect(shownPage(page, route)).toContainText('网络请求');
    });
  }
});
