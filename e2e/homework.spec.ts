import type { Page } from '@playwright/test';
import { encodePng } from '../server/captcha/png';
import type { TestServer } from '../server/testing';
import { signInMember, store } from './device';
import { expect, shownPage, test } from './fixtures';

test.use({ stored: {} });

const LEVEL = '/#/pages/level/homework?nodeId=node6-1-1&unitIndex=5&language=';

async function decide(server: TestServer, status: 'approved' | 'rejected', auditComment = '') {
  const db = server.openDatabase();
  await db
    .updateTable('homework')
    .set({ status, auditComment })
    .where('status', '=', 'pending')
    .execute();
  await db.destroy();
}

async function takePhoto(page: Page, isFirst = false) {
  const choosing = page.waitForEvent('filechooser');
  await shownPage(page).getByRole('button', { name: '点击拍照' }).click();
  if (isFirst) await page.getByRole('button', { name: '同意' }).click();
  const buffer = encodePng(2400, 1200, new Uint8Array(2400 * 1200), new Uint8Array(3));
  await (await choosing).setFiles({ name: 'page.png', mimeType: 'image/png', buffer });
}

test('copied words are handed in, rejected, and pass the level once they are approved', async ({
  context,
  page,
  server,
}) => {
  const { stored, device } = await signInMember(server);
  await store(context, stored);
  await page.goto(`${LEVEL}nushu`);
  await expect(shownPage(page).locator('.word')).toHaveCount(10);
  await takePhoto(page, true);
  const photo = shownPage(page).getByRole('button', { name: '照片' });
  await page.route(/image-preview.*\.js/, (route) => route.abort());
  await photo.click();
  await expect(page.getByText('页面暂时无法打开')).toBeVisible();
  await page.unrouteAll();
  await photo.click();
  const preview = shownPage(page, 'pages/memo/image-preview');
  await expect(preview.locator('img')).toHaveJSProperty('complete', true);
  await expect(preview.locator('img')).not.toHaveJSProperty('naturalWidth', 0);
  await expect(preview).toHaveAccessibleName('照片');
  await page.keyboard.press('Escape');
  await shownPage(page).getByRole('button', { name: '提交作业' }).click();
  await expect(shownPage(page)).toContainText('请等待审核');

  await page.reload();
  await expect(shownPage(page).getByRole('status')).toContainText('待审核');
  await expect(shownPage(page)).toContainText(/提交时间：\d{4}\/\d\d\/\d\d \d\d:\d\d/);
  const kept = shownPage(page).getByRole('img', { name: '照片' });
  await expect(kept).toHaveAttribute('src', /\/api\/files\/homework\/\w+\.jpg$/);
  // The photo was made smaller before it was sent.
  await expect(kept).toHaveJSProperty('naturalWidth', 1600);

  await decide(server, 'rejected', '第三个字少一笔');
  await page.reload();
  await expect(shownPage(page).getByRole('status')).toContainText('审核意见: 第三个字少一笔');
  await shownPage(page).getByRole('button', { name: '重新拍照' }).click();
  await takePhoto(page);
  await shownPage(page).getByRole('button', { name: '提交作业' }).click();
  await expect(shownPage(page)).toContainText('作业已提交');

  await decide(server, 'approved', '作业审核通过');
  await page.goto('/#/pages/level/list');
  await page.goto(`${LEVEL}mongolian`);
  await expect(shownPage(page).getByRole('button', { name: '点击拍照' })).toBeVisible();
  expect((await device.call('getUserLevelProgress')).data).toEqual({});
  await page.goto(`${LEVEL}nushu`);
  await expect(shownPage(page).getByRole('status')).toContainText('审核通过');
  await expect(shownPage(page).getByRole('status')).not.toContainText('审核意见');
  await expect
    .poll(async () => (await device.call('getUserLevelProgress')).data)
    .toEqual({ nushu: ['nushu:node6-1-1'] });
});

test('a listening exercise is heard, answered and counted together', async ({
  context,
  page,
  server,
}) => {
  const { stored, device } = await signInMember(server);
  await store(context, stored);
  await page.goto('/#/pages/level/list');
  await expect(shownPage(page, 'pages/level/list')).toBeVisible();
  await page.goto('/#/pages/level/listening?level=node1-1-1');
  const shown = shownPage(page, 'pages/level/listening');
  const button = (name: string) => shown.getByRole('button', { name, exact: true });

  await button('发音').click();
  await expect(button('发音')).toHaveAttribute('aria-pressed', 'true');
  await expect(shown.locator('.times')).toContainText('00:01');
  await button('8:00').click();
  await expect(button('提交答案')).toBeDisabled();
  await button('2').click();
  await button('提交答案').click();
  await expect(button('发音')).toHaveAttribute('aria-pressed', 'false');
  await expect(shown.getByRole('status')).toHaveText('得分: 1/2');
  await button('下一个').click();
  await button('¥35').click();
  await button('提交答案').click();
  await button('完成').click();
  await expect(shown).toContainText('2/3');
  await button('返回关卡').click();
  await expect(shownPage(page, 'pages/level/list')).toBeVisible();
  expect((await device.call('getUserLevelProgress')).data).toEqual({ nushu: ['nushu:node1-1-1'] });
});
