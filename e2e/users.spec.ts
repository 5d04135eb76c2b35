/*
 * Walks through the administration of users as a signed-in administrator: making, changing,
 * blocking and deleting accounts, and finding them in a long list. Each test starts from the state
 * that the overridden fixture provides, and showWhoAsks answers the password question wherever a
 * step calls it up. Some tests change the same data from a member's device or in the database
 * while a form is open, to see which side wins. What was saved is then read after a reload, not
 * from the form that sent it.
 */
import type { Page } from '@playwright/test';
import { signInMember } from './device';
import { expect, shownPage, test } from './fixtures';

const PASSWORD = 'a-good-one';

test.use({
  stored: async ({ server }, use) => {
    // The account gets the very password that showWhoAsks types later; with another one, each
    // guarded step would stop at the question.
    const { stored } = await signInMember(server, { administrator: true, password: PASSWORD });
    await use(stored);
  },
});

/** Gives the password, which is asked for after a sign-in that was long ago, or elsewhere. */
async function showWhoAsks(page: Page) {
  const question = page.getByRole('dialog', { name: '验证身份' });
  await question.getByLabel('当前密码').fill(PASSWORD);
  await question.getByRole('button', { name: '确定' }).click();
}

test('an administrator makes an account, changes it, shuts it out and deletes it', async ({
  page,
}) => {
  await page.goto('/#/pages/admin/auditHome');
  await page.getByRole('button', { name: '用户管理' }).click();
  const list = shownPage(page, 'pages/users/index');
  await list.getByRole('button', { name: '添加用户' }).click();

  const form = shownPage(page, 'pages/users/add');
  await form.getByLabel('用户ID').fill('elder_li');
  await form.getByLabel('昵称').fill('李奶奶');
  await form.getByRole('button', { name: '添加用户' }).click();
  // With neither phone number nor email the form is refused but stays open with its entries, so
  // adding the email and pressing the same button is enough.
  await expect(page.getByText('请填写手机号或邮箱')).toBeVisible();
  await form.getByLabel('邮箱').fill('li@example.org');
  await form.getByRole('button', { name: '添加用户' }).click();

  await list.getByRole('button', { name: '昵称', exact: true }).click();
  await list.getByRole('searchbox').fill('李奶');
  await page.keyboard.press('Enter');
  await expect(list.locator('.row')).toHaveCount(1);
  // Looks at the markup and not just the visible text, so an address hidden in an attribute would
  // be found too. The list must not carry it, while the editor further down shows it in full.
  expect(await list.locator('.row').innerHTML()).not.toContain('li@example.org');
  await list.locator('.row').click();

  const detail = shownPage(page, 'pages/users/detail');
  await detail.getByRole('button', { name: '编辑用户' }).click();
  const editor = shownPage(page, 'pages/users/edit');
  await expect(editor.getByLabel('邮箱')).toHaveValue('li@example.org');
  await editor.getByRole('button', { name: '女', exact: true }).click();
  await editor.getByLabel('手机号').fill('13760000002');
  await editor.getByRole('button', { name: '保存' }).click();
  // A changed phone number calls up the password question. The test that saves only a remark goes
  // through without it.
  await showWhoAsks(page);
  await expect(detail).toContainText('13760000002');

  await detail.getByRole('button', { name: '拉入黑名单' }).click();
  const sheet = page.getByRole('dialog');
  // Blocking without a reason must fail and leave the sheet open, because the reason is typed into
  // that same sheet next.
  await sheet.getByRole('button', { name: '确定拉黑' }).click();
  await expect(page.locator('.van-toast')).toHaveText('请填写拉黑原因');
  await sheet.getByRole('textbox').fill('冒充他人');
  await sheet.getByRole('button', { name: '确定拉黑' }).click();
  await expect(detail).toContainText('冒充他人');
  await detail.getByRole('button', { name: '解除黑名单' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '解除' }).click();
  await expect(detail).not.toContainText('冒充他人');

  await detail.getByRole('button', { name: '删除用户' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).click();
  await expect(list).toContainText('暂无用户数据');
});

test('making another administrator needs a proof of identity', async ({ page }) => {
  await page.goto('/#/pages/users/index');
  const list = shownPage(page, 'pages/users/index');
  await list.getByRole('button', { name: '添加用户' }).click();
  const form = shownPage(page, 'pages/users/add');
  await form.getByLabel('用户ID').fill('second_admin');
  await form.getByLabel('昵称').fill('第二位');
  await form.getByLabel('邮箱').fill('second@example.org');
  await form.getByRole('button', { name: '管理员', exact: true }).click();
  const add = form.getByRole('button', { name: '添加用户' });
  await add.click();
  // Turning the question away must neither make the account nor empty the form. The second press
  // then sends the same entries and is asked again.
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click();
  await expect(form.getByLabel('昵称')).toHaveValue('第二位');
  await add.click();
  await showWhoAsks(page);
  await expect(list.locator('.row').filter({ hasText: '第二位' })).toContainText('管理员');
});

test('a remark needs no nickname, and leaves what the user has changed himself meanwhile', async ({
  page,
  server,
}) => {
  const { device, user } = await signInMember(server);
  await page.goto(`/#/pages/users/edit?id=${user._id}`);
  const editor = shownPage(page, 'pages/users/edit');
  await editor.getByLabel('备注').fill('老师介绍');
  // The member changes the bio after the form has been opened. If saving sent back every field as
  // loaded, the older bio would overwrite this one; only the touched remark may be written.
  await device.user('updateProfile', { userData: { bio: '我学女书' } });
  await editor.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存成功')).toBeVisible();
  await page.reload();
  await expect(editor.getByLabel('备注')).toHaveValue('老师介绍');
  await expect(editor.getByLabel('个人简介')).toHaveValue('我学女书');
});

test('an account ends with the phone number and email that the form shows', async ({
  page,
  server,
}) => {
  const { user } = await signInMember(server);
  await page.goto(`/#/pages/users/edit?id=${user._id}`);
  const editor = shownPage(page, 'pages/users/edit');
  await editor.getByLabel('手机号').fill('13760000003');
  // The email is set behind the open form, which still shows none. Unlike the bio in the test
  // before, it must not survive: phone number and email are saved together, as the administrator
  // sees them.
  const db = server.openDatabase();
  const account = db.updateTable('users').where('_id', '=', user._id!);
  // The update runs only at execute, and has to be finished before the form is saved.
  await account.set({ email: 'bound-meanwhile@example.org' }).execute();
  await db.destroy();
  await editor.getByRole('button', { name: '保存' }).click();
  await showWhoAsks(page);
  await expect(page.getByText('保存成功')).toBeVisible();
  await page.reload();
  await expect(editor.getByLabel('手机号')).toHaveValue('13760000003');
  await expect(editor.getByLabel('邮箱')).toHaveValue('');
});

test('the list of users is where it was left, and a search begins at its top, and gives it back', async ({
  page,
  server,
}) => {
  const db = server.openDatabase();
  // Registration times run from 1 to 45, so pupil_0 is the oldest. With 20 rows at a time, it
  // appears only after more has been loaded twice: 20, 40, then the rest.
  const users = Array.from({ length: 45 }, (_, place) => ({
    _id: `inner${place}`,
    publicId: `pupil_${place}`,
    nickname: `学生${place}`,
    registerTime: place + 1,
    updateTime: 1,
  }));
  await db.insertInto('users').values(users).execute();
  await db.destroy();
  await page.goto('/#/pages/users/index');
  const list = shownPage(page, 'pages/users/index');
  const oldest = list.locator('.row', { hasText: 'ID: pupil_0' });
  // isVisible answers at once without waiting, so the pause gives new rows time to appear before
  // the next look. The short timeout ends the loop with an error if the button is gone before the
  // row is found.
  while (!(await oldest.isVisible())) {
    await list.getByRole('button', { name: '加载更多' }).click({ timeout: 5000 });
    await page.waitForTimeout(200);
  }
  await oldest.click();
  await expect(shownPage(page, 'pages/users/detail')).toContainText('pupil_0');
  // Listening starts before going back, or a quick answer would be missed. The list is fetched
  // anew on return, and the row has to be in view after that answer has been drawn, hence the half
  // second below.
  const renewed = page.waitForResponse((answer) => answer.url().includes('userService'));
  await page.goBack();
  await renewed;
  await page.waitForTimeout(500);
  await expect(oldest).toBeInViewport();

  await list.getByRole('button', { name: '昵称', exact: true }).click();
  // Scrolls far down first; otherwise finding the first result in view would prove nothing about
  // the jump to the top.
  await oldest.scrollIntoViewIfNeeded();
  await list.getByRole('searchbox').fill('学生');
  await page.keyboard.press('Enter');
  // All 45 nicknames match, but a search too begins with one portion of 20.
  await expect(list.locator('.row')).toHaveCount(20);
  await expect(list.locator('.row').first()).toBeInViewport();
  await list.getByRole('searchbox').fill('nobody');
  await page.keyboard.press('Enter');
  await expect(list).toContainText('暂无用户数据');
  // Emptying the box is enough to bring the full list back; Enter isn't pressed here.
  await list.getByRole('searchbox').fill('');
  await expect(list.locator('.row')).toHaveCount(20);
});
