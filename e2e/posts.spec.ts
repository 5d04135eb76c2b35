/*
 * Drives the administration screens in a browser: one post goes from waiting to rejected to
 * accepted with a remark, then notices are added and deleted. The post is written straight into
 * the database, and the rest happens through the page, so each step needs what the one before it
 * left. Lost answers, a stray click and text typed during a call come in between, and must neither
 * double a notice nor lose what was typed.
 */
import { addPosts } from '../server/commands/addPosts';
import { signInMember, store } from './device';
import { expect, glimpse, loseAnswer, shownPage, test } from './fixtures';

test.use({ stored: {} });

test('an administrator rejects a post, thinks better of it, and writes a notice', async ({
  context,
  page,
  server,
}) => {
  const { stored, user } = await signInMember(server, { administrator: true });
  await store(context, stored);
  const db = server.openDatabase();
  await addPosts(db, [{ _id: 'a', author: user.id, content: '𛅰 女书', keyboard_type: 'nushu' }]);
  await db.destroy();

  await page.goto('/#/pages/admin/review');
  const waiting = shownPage(page, 'pages/admin/review');
  await expect(waiting.getByText('𛅰 女书')).toHaveCSS('font-family', /Nushu/);
  const sheet = page.getByRole('dialog');
  await waiting.getByRole('button', { name: '拒绝' }).click();
  // A trial click waits until the sheet stands still and can be clicked, but doesn't press it.
  // Without it, the click at (20, 20) could come while the sheet is still moving in.
  await sheet.click({ trial: true });
  await page.mouse.click(20, 20);
  await expect(sheet).toBeHidden();
  await waiting.getByRole('button', { name: '拒绝' }).click();
  await sheet.getByRole('button', { name: '重复内容' }).click();
  // The chosen reason stands in the text box already. End puts the caret behind it, so the two
  // parts make 重复内容，见上周.
  await sheet.getByRole('textbox').press('End');
  await sheet.getByRole('textbox').pressSequentially('，见上周');
  // The text is selected with the mouse, and the button released beside the dialog, or the other way.
  const { x, y } = (await sheet.getByRole('textbox').boundingBox())!;
  const ways = [
    [x + 30, y + 20, 20, 20],
    [20, 20, x + 30, y + 20],
  ] as const;
  // Neither drag may count as a click beside the dialog: the sheet must still be open for 确定
  // below.
  for (const [fromX, fromY, toX, toY] of ways) {
    await page.mouse.move(fromX, fromY);
    await page.mouse.down();
    await page.mouse.move(toX, toY, { steps: 3 });
    await page.mouse.up();
  }
  await sheet.getByRole('button', { name: '确定' }).click();
  await expect(waiting).toContainText('暂无待审核的帖子');

  await waiting.getByRole('button', { name: '审核历史' }).click();
  const history = shownPage(page, 'pages/admin/reviewHistory');
  await expect(history).toContainText('重复内容，见上周');
  await history.getByRole('button', { name: '修改', exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
  await expect(history).toContainText('已通过');
  await history.getByRole('button', { name: '修改评语' }).click();
  await history.getByRole('textbox').fill('写得好');
  await history.getByRole('button', { name: '确定' }).click();
  await expect(history.locator('article')).toContainText('写得好');

  await page.goto('/#/pages/admin/notice-management');
  const notices = shownPage(page, 'pages/admin/notice-management');
  await notices.getByRole('textbox').fill(' 女书词典上线 ');
  await notices.getByRole('switch').check();
  await loseAnswer(page, 'addMessage');
  // The watch for the message starts before the click, so a short-lived one isn't missed.
  await Promise.all([
    glimpse(page, '.van-toast', '添加成功'),
    notices.getByRole('button', { name: '添加通知' }).click(),
  ]);
  await expect(notices.getByRole('textbox')).toHaveValue('');
  // A single expected text needs exactly one `li`, so a notice added twice would fail here.
  await expect(notices.locator('li')).toHaveText(/女书词典上线/);
  await page.goto('/#/pages/index/index');
  // A change of the hash alone loads no new document; the reload starts the app anew.
  await page.reload();
  await expect(shownPage(page, 'pages/index/index')).toContainText('女书词典上线');

  await page.goto('/#/pages/admin/notice-management');
  const text = notices.getByRole('textbox');
  await page.route('**/api/call/broadcastService', async (route) => {
    // The next notice is begun while the first is still being added.
    if (route.request().postData()?.includes('addMessage')) await text.fill('下一条');
    await route.fallback();
  });
  await text.fill('第一条');
  await notices.getByRole('button', { name: '添加通知' }).click();
  await expect(page.getByText('添加成功')).toBeVisible();
  // Success emptied the box above, but this text was typed during the call and has to stay.
  await expect(text).toHaveValue('下一条');
  await notices.getByRole('button', { name: '删除 第一条' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
  await expect(notices.locator('li')).toHaveCount(1);

  await loseAnswer(page, 'deleteMessage');
  await notices.getByRole('button', { name: '删除 女书词典上线' }).click();
  await Promise.all([
    glimpse(page, '.van-toast', '删除成功'),
    page.getByRole('dialog').getByRole('button', { name: '确定' }).click(),
  ]);
  await expect(notices).toContainText('暂无通知');
});
