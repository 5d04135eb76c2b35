/*
 * Follows one piece of feedback through two browsers: a guest sends it from a word's page, and an
 * administrator on a second phone finds, approves and sees it filed. Both use the same server, so
 * the second half depends on what the first half sent. At the end, a call made beside the app adds
 * feedback of an unknown type.
 */
import { signInMember } from './device';
import { expect, shownPage, test } from './fixtures';

test('a guest reports an error in a word with a picture, and an administrator approves it', async ({
  openPhone,
  page,
  server,
}) => {
  await page.goto('/#/pages/memo/detail?type=kangxi&key=水');
  await shownPage(page).getByRole('button', { name: '反馈错误' }).click();
  const form = shownPage(page, 'pages/feedback/submit');
  await expect(form).toContainText('单词：水');
  const send = form.getByRole('button', { name: '提交反馈' });
  // A page that has just opened takes no touch for a moment.
  await form.click({ trial: true });
  // The button looks disabled, but says why when it is pressed.
  await send.click({ force: true });
  await expect(page.getByText('请填写完整信息')).toBeVisible();
  await form.getByRole('textbox', { name: '请描述遇到的问题' }).fill(' 读音不对 ');
  // Waiting starts before the clicks, as an event that fires earlier would be missed. The file
  // chooser opens only after the guest has agreed, so the promise is awaited after that.
  const choosing = page.waitForEvent('filechooser');
  await form.getByRole('button', { name: '添加图片' }).click();
  await page.getByRole('button', { name: '同意' }).click();
  await (await choosing).setFiles('public/static/images/logo.png');
  await expect(form.locator('.picked')).toHaveCount(1);
  await send.click();
  await expect(page.getByText('反馈提交成功')).toBeVisible();
  await expect(shownPage(page, 'pages/memo/detail')).toBeVisible();

  const { stored, device } = await signInMember(server, { administrator: true });
  const team = await openPhone(stored);
  await team.goto('/#/pages/admin/feedbackAudit');
  const review = shownPage(team);
  await expect(review.locator('article')).toContainText('读音不对');
  // An image that failed to load has a natural width of 0, so this shows that the picture was
  // really stored and delivered.
  await expect(review.locator('article img')).not.toHaveJSProperty('naturalWidth', 0);
  // Feedback is also found by the name of its type.
  for (const [type, count] of Object.entries({ 关卡错误: 0, 单词错误: 1, '': 1 })) {
    await review.getByRole('searchbox').fill(type);
    await team.keyboard.press('Enter');
    await expect(review.locator('article')).toHaveCount(count);
  }

  // Without the exact match, 已通过 would fit as well, since it contains 通过.
  await review.getByRole('button', { name: '通过', exact: true }).click();
  const comment = review.getByRole('textbox', { name: '请输入审核意见' });
  await expect(comment).toHaveValue('反馈已确认，感谢您的建议！');
  await comment.fill('已改正');
  // After a failed call the typed comment is still there.
  await team.route('**/api/call/feedbackService', (route) => route.abort(), { times: 1 });
  await review.getByRole('button', { name: '确定' }).click();
  await expect(team.getByText('审核失败')).toBeVisible();
  await expect(comment).toHaveValue('已改正');
  // The route above aborts a single call, so this second press reaches the server.
  await review.getByRole('button', { name: '确定' }).click();
  await expect(review).toContainText('暂无反馈记录');
  await review.getByRole('button', { name: '已通过' }).click();
  await expect(review.locator('article')).toContainText('审核意见：已改正');

  // 'toString' is inherited by plain objects, so a bare lookup of the type's name would give a
  // function instead of 未知.
  const odd = { feedbackType: 'toString', description: '不是应用发出的' };
  await device.call('feedbackService', { action: 'submitFeedback', feedback: odd });
  // Changing back to the waiting feedback brings in the new entry; the approved one is no longer
  // in this list.
  await review.getByRole('button', { name: '待审核' }).click();
  await expect(review.locator('article')).toContainText('未知');
});
