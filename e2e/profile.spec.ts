/*
 * Follows a member's profile from the first steps after signing in to later edits, and compares
 * what the page shows with what the server holds. Each test signs in its own member, puts that
 * state into the browser with `store`, and then opens the page; `device` talks to the server as
 * the same member without the browser. That second way in is used to read the result, and once to
 * change the profile behind the page's back. Held, failed and unanswered calls show what the forms
 * do when a save doesn't end as expected.
 */
import { signInMember, store } from './device';
import { expect, loseAnswer, shownPage, test } from './fixtures';

// The state can't be given beforehand, because it comes from a member that each test makes first.
// It must be stored before the page is opened.
test.use({ stored: {} });

test('a new user completes the account and leaves out what may be left out', async ({
  context,
  page,
  server,
}) => {
  const { stored, device, user } = await signInMember(server);
  await store(context, stored);
  await page.goto('/#/pages/mine/registerProfile');
  const next = page.getByRole('button', { name: '下一步' });

  await page.getByRole('textbox', { name: '昵称' }).fill(' ');
  await next.click();
  await expect(page.getByText('请输入昵称')).toBeVisible();
  await page.getByRole('textbox', { name: '昵称' }).fill('阿依');
  // The second click of the pair must not carry on past the next step, whose heading is expected
  // below.
  await next.dblclick();

  await expect(page.getByRole('heading', { name: '设置用户ID和密码' })).toBeVisible();
  const id = page.getByLabel('用户ID');
  await expect(id).toHaveValue(user.id!);
  // A second member serves just to have an ID that is taken.
  const other = await signInMember(server);
  await id.fill(other.user.id!);
  await next.click();
  await expect(shownPage(page).getByRole('alert')).toHaveText('该用户ID已被使用');
  await id.fill('ayi_2026');
  await page.getByLabel('设置密码').fill('abcdefghij');
  await page.getByLabel('确认密码').fill('abcdefghi1');
  await expect(page.getByText('密码须包含字母和数字')).toBeVisible();
  const choose = async (password: string) => {
    await page.getByLabel('设置密码').fill(password);
    await page.getByLabel('确认密码').fill(password);
    await next.click();
  };
  // This password has letters and digits, so the form lets it through to the next step. It is
  // refused as easy to guess once `finish` sends it, and the user is then back at the password
  // fields, where `choose` can fill in another.
  await choose('12345qwert');

  const finish = async () => {
    await page.getByRole('button', { name: '彝文' }).first().click();
    await page.getByRole('button', { name: '确定' }).click();
  };
  await finish();
  await expect(page.getByText('这个密码容易被猜中').first()).toBeVisible();
  await choose('abcdefghi1');
  await finish();
  // Closing the dialog gives up the proof, so the save fails. What was entered must survive that,
  // since `finish` below runs again without any retyping.
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click();
  await expect(page.getByText('资料保存失败')).toBeVisible();
  // On the network where the account was made, nobody asks for a proof.
  await context.setExtraHTTPHeaders({ 'X-Forwarded-For': device.ip });
  await finish();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
  const { data } = await device.user('getUserInfo');
  expect(data).toMatchObject({ id: 'ayi_2026', nickname: '阿依', bio: '', hasPassword: true });
});

test('the way back goes through the steps, and a reload keeps what was typed', async ({
  context,
  page,
  server,
}) => {
  await store(context, (await signInMember(server)).stored);
  // This visit puts a page below the form in the history, for the last step back to land on.
  await page.goto('/#/pages/mine/mine');
  await page.goto('/#/pages/mine/registerProfile');
  const next = page.getByRole('button', { name: '下一步' });
  const nickname = page.getByRole('textbox', { name: '昵称' });
  const id = page.getByLabel('用户ID');
  const password = page.getByLabel('设置密码');

  await nickname.fill('阿依');
  await next.click();
  await id.fill('ayi_2027');
  await password.fill('abcdefghi1');
  await page.getByLabel('确认密码').fill('abcdefghi1');
  await next.click();
  await expect(page.getByRole('button', { name: '彝文' }).first()).toBeVisible();
  // The steps count from 0, so 2 is the choice of languages. The state is awaited first, because
  // the password would also be absent from one written before it was typed.
  await page.waitForFunction(() => JSON.stringify(history.state).includes('"step":2'));
  expect(await page.evaluate(() => JSON.stringify(history.state))).not.toContain('abcdefghi1');

  await page.reload();
  // The password isn't kept, so the reload can't resume at step 2: it shows the step before, with
  // the ID filled in and the password to be typed again.
  await expect(id).toHaveValue('ayi_2027');
  await expect(password).toHaveValue('');
  await page.goBack();
  await expect(nickname).toHaveValue('阿依');
  await page.goBack();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/mine');
});

test('a user edits the profile, and is told why a change is refused', async ({
  context,
  page,
  server,
}) => {
  const { stored, device } = await signInMember(server, { phone: '13900000303' });
  await store(context, stored);
  await page.goto('/#/pages/mine/mine');
  await page.getByRole('button', { name: '编辑资料' }).click();
  const editor = shownPage(page, 'pages/mine/editProfile');
  const save = editor.getByRole('button', { name: '保存' });
  await expect(editor.getByText('139****0303')).toBeVisible();

  await save.click();
  await expect(page.getByText('昵称不能为空')).toBeVisible();
  // This character takes two UTF-16 units. The limit counts characters: 20 of the 21 stay, which
  // are 40 units. A limit of 20 units would leave 10.
  await editor.getByRole('textbox', { name: '昵称' }).fill('𗼇'.repeat(21));
  await expect(editor.getByRole('textbox', { name: '昵称' })).toHaveValue('𗼇'.repeat(20));
  await editor.getByRole('textbox', { name: '昵称' }).fill('阿依');
  const birthDate = editor.getByLabel('生日');
  await birthDate.fill('1990-02-03');
  await birthDate.blur();
  // Typing goes through the parts of the date field one digit at a time. Whatever date that makes
  // is given up on blur, and the one filled in before comes back.
  await birthDate.pressSequentially('05061920');
  await birthDate.blur();
  await expect(birthDate).toHaveValue('1990-02-03');
  await editor.getByRole('button', { name: '女' }).click();
  await editor.getByLabel('个人简介').fill('a'.repeat(200));
  // A run of 200 letters has no space to break at, yet it must not push the page wider than 390
  // pixels.
  await expect(editor.locator('.page-body')).toHaveJSProperty('scrollWidth', 390);

  await page.context().setOffline(true);
  await save.click();
  await expect(page.getByText('网络错误，请重试')).toBeVisible();
  await page.context().setOffline(false);
  await expect(editor.getByRole('textbox', { name: '昵称' })).toHaveValue('阿依');

  await save.click();
  await expect(shownPage(page, 'pages/mine/mine').getByText('阿依')).toBeVisible();
  const { data } = await device.user('getUserInfo');
  expect(data).toMatchObject({ nickname: '阿依', gender: 'female', birthDate: '1990-02-03' });
});

test('a change leaves the nickname that the team has given meanwhile', async ({
  context,
  page,
  server,
}) => {
  const { stored, device, user } = await signInMember(server);
  // This is the copy of the profile that the phone keeps. It holds the old nickname, which the
  // form shows before the server's changes.
  const userInfo = JSON.stringify({ ...user, userId: user.id, nickname: '旧名' });
  await store(context, { ...stored, userInfo });
  await page.goto('/#/pages/mine/editProfile');
  const editor = shownPage(page, 'pages/mine/editProfile');
  await expect(editor.getByRole('textbox', { name: '昵称' })).toHaveValue('旧名');
  // The form has already read 旧名. If the save sent every field as shown, it would undo this
  // change; only the new 简介 may be altered.
  await device.user('updateProfile', { userData: { nickname: '新名' } });
  await editor.getByLabel('个人简介').fill('我学女书');
  await editor.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存成功')).toBeVisible();
  const { data } = await device.user('getUserInfo');
  expect(data).toMatchObject({ nickname: '新名', bio: '我学女书', gender: 'male' });
});

test('what was sent without an answer is sent again', async ({ context, page, server }) => {
  const { stored, device, user } = await signInMember(server);
  await device.user('updateProfile', { userData: { nickname: '阿依' } });
  const userInfo = JSON.stringify({ ...user, userId: user.id, nickname: '阿依' });
  await store(context, { ...stored, userInfo });
  // The phone can't read the profile meanwhile.
  await page.route('**/api/call/userService', (route) =>
    route.request().postData()?.includes('getProfile') ? route.abort() : route.fallback(),
  );
  await page.goto('/#/pages/mine/mine');
  const editor = shownPage(page, 'pages/mine/editProfile');
  const nickname = editor.getByRole('textbox', { name: '昵称' });
  const save = editor.getByRole('button', { name: '保存' });
  await page.goto('/#/pages/mine/editProfile');
  // The server carries out the call, but the page gets no answer. So the page reports a network
  // error although 哎呀 is saved, as the next reading from the server shows.
  await loseAnswer(page, 'updateProfile');
  await nickname.fill('哎呀');
  await save.click();
  await expect(page.getByText('网络错误，请重试')).toBeVisible();
  expect((await device.user('getUserInfo')).data.nickname).toBe('哎呀');
  // The phone's own copy still says 阿依. Compared with that alone, nothing would seem changed, and
  // 哎呀 would remain on the server; the unanswered save has to make the form send the name again.
  await nickname.fill('阿依');
  await save.click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/mine');
  expect((await device.user('getUserInfo')).data.nickname).toBe('阿依');
});

test('a slow save leaves the screen alone that is open when it ends', async ({
  context,
  page,
  server,
}) => {
  const { stored, device } = await signInMember(server);
  await store(context, stored);
  await page.goto('/#/pages/mine/mine');
  await page.getByRole('button', { name: '编辑资料' }).click();
  await shownPage(page).getByRole('textbox', { name: '昵称' }).fill('阿依');
  let letGo = () => {};
  // The promise runs its function at once, so `letGo` is the real release before any call can wait
  // for it. Calls to the service stay held until then, and later ones pass without waiting.
  const held = new Promise<void>((resolve) => (letGo = resolve));
  await page.route('**/api/call/userService', async (route) => {
    await held;
    await route.continue();
  });
  await shownPage(page).getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存中')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('保存中')).toBeHidden();
  await page.getByRole('button', { name: '设置', exact: true }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/settings');

  letGo();
  await expect(page.getByText('保存成功')).toBeVisible();
  // Waiting until the message has gone leaves time for a late change of screen, which the route
  // below would reveal.
  await expect(page.getByText('保存成功')).toBeHidden();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/settings');
  expect((await device.user('getUserInfo')).data.nickname).toBe('阿依');
});

test('when another tab changes the account, nothing of the former one is left to save', async ({
  context,
  page,
  server,
}) => {
  const { stored } = await signInMember(server);
  const { user, device } = await signInMember(server);
  const { id, _id } = user;
  const other = { id, userId: id, token: device.token, userInfo: { ...user, _id } };
  // The first member is signed in, and the second is a saved account to switch to. Both tokens are
  // real, so the switch works without a login.
  await store(context, { ...stored, savedAccounts: JSON.stringify([other]) });
  await page.goto('/#/pages/mine/editProfile');
  await shownPage(page).getByRole('textbox', { name: '昵称' }).fill('阿依');

  // Pages of one context share their localStorage, so the switch made in this tab reaches the
  // first one, which leaves the form by itself.
  const tab = await context.newPage();
  await tab.goto('/#/pages/login/switchAccount');
  await tab.getByRole('button', { name: `TarmeloID: ${id}` }).click();
  await expect(shownPage(tab)).toHaveAttribute('data-route', 'pages/index/index');

  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
  await page.goto('/#/pages/mine/editProfile');
  // The name typed for the former account must not appear in the form of the new one.
  await expect(shownPage(page).getByRole('textbox', { name: '昵称' })).toHaveValue('');
});
