import { signInMember } from './device';
import { expect, shownPage, test } from './fixtures';

test.use({
  stored: async ({ server }, use) => {
    const { stored } = await signInMember(server, { administrator: true });
    await use(stored);
  },
});

test('an administrator approves a homework, and deletes a symbol', async ({ page, server }) => {
  const { device, user } = await signInMember(server);
  await device.user('updateProfile', { userData: { nickname: '安娜' } });
  const photo = await device.upload('homework/a.jpg', '\xff\xd8\xff a page', 'image/jpeg');
  const level = { nodeId: 'node6-1-1', language: 'nushu' };
  const words = [{ character: '𛇄', hanzi: '请', pinyin: 'tshiong35' }];
  const homework = { action: 'submitHomework', ...level, imageUrl: photo, words };
  await device.call('homeworkService', homework);
  const symbol = await device.upload(
    'user-writings/a.png',
    '\x89PNG\r\n\x1a\n a symbol',
    'image/png',
  );
  await device.call('writeService', { action: 'saveWriting', pinyin: 'shui', imageUrl: symbol });

  await page.goto('/#/pages/admin/auditHome');
  await page.getByRole('button', { name: '作业审核' }).click();
  const review = shownPage(page, 'pages/admin/homeworkAudit');
  await expect(review).toContainText('𛇄');
  await review.getByRole('button', { name: /^第 6 单元 · 1 .*安娜$/ }).click();
  const sheet = page.getByRole('dialog', { name: '第 6 单元' });
  await expect(sheet.getByRole('listitem')).toHaveText(/𛇄.*tshiong35.*请/);
  await sheet.getByRole('button', { name: '关闭' }).click();
  await expect(sheet).toBeHidden();
  await review.getByRole('button', { name: '第 6 单元 · 1' }).click();
  await page.route('**/assets/image-preview*.js', (route) => route.abort());
  const missed = page.waitForEvent('requestfailed');
  await sheet.getByRole('button', { name: '照片' }).click();
  await missed;
  await expect(sheet).toBeVisible();
  // The student hands in another photo meanwhile: that one waits now.
  await device.call('homeworkService', homework);
  await sheet.getByRole('button', { name: '通过' }).click();
  await expect(page.getByText('学生可能重新提交了')).toBeVisible();
  await expect(sheet).toBeHidden();
  await review.getByRole('button', { name: '第 6 单元 · 1' }).click();
  await sheet.getByRole('button', { name: '通过' }).click();
  await expect(review).toContainText('暂无待审核作业');
  expect((await device.call('getUserLevelProgress')).data).toEqual({ nushu: ['nushu:node6-1-1'] });
  await expect(sheet).toBeHidden();

  await page.goto('/#/pages/admin/userSearch');
  await shownPage(page, 'pages/admin/userSearch').getByRole('button', { name: user.id }).click();
  const writings = shownPage(page, 'pages/admin/userWritings');
  await writings.getByRole('button', { name: '删除 shui' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).click();
  await expect(writings).toContainText('暂无内容');
});
