/*
 * Walks through the account screens that ask for a code: binding an e-mail address, applying for a
 * deletion, taking it back and carrying it out. The member fixture signs a user in on the test
 * server, and stored passes his values to the page. Codes are read from the server with lastCode,
 * by phone number or address, so no message has to be received. The steps of prove work wherever
 * the check stands, in a dialog or in the page itself.
 */
import type { Locator, Page } from '@playwright/test';
import { startTestServer, type TestServer } from '../server/testing';
import { endPauses, signInMember, type Member } from './device';
import { expect, shownPage, test as base } from './fixtures';

const test = base.extend<{ member: Member }>({
  member: async ({ server }, use) => use(await signInMember(server)),
  // Depends on member, so the user a test receives is the one the page is signed in as.
  stored: async ({ member }, use) => use(member.stored),
});

/** Proves the user's identity by a code to his phone. The pause since the last code is skipped. */
async function prove(place: Locator, server: TestServer, { tel = '' }: Member['user']) {
  await endPauses(server);
  // The last code is remembered before a new one is asked for. Without the comparison, an older
  // code to the same number could be filled in before the new one exists.
  const before = server.lastCode(tel);
  await place.getByRole('button', { name: /手机验证/ }).click();
  await place.getByRole('button', { name: '发送验证码' }).click();
  await expect.poll(() => server.lastCode(tel)).not.toBe(before);
  await place.getByRole('textbox', { name: '请输入验证码' }).fill(server.lastCode(tel) ?? '');
  await place.getByRole('button', { name: '确定' }).first().click();
}

/** Begins to bind an e-mail address, until the user is asked to prove who he is. */
async function beginToBind(page: Page, server: TestServer, { tel = '' }: Member['user']) {
  await page.goto('/#/pages/mine/bindContact?mode=email');
  const screen = shownPage(page);
  await expect(screen).toContainText('未绑定');
  // Built from the phone number, so that each member binds an address of his own.
  const address = `bind${tel}@example.org`;
  await screen.getByRole('textbox', { name: '邮箱', exact: true }).fill(address);
  await screen.getByRole('button', { name: '获取验证码' }).click();
  // Any code will do here, as none was sent to this new address before.
  await expect.poll(() => server.lastCode(address)).toBeTruthy();
  await screen.getByRole('textbox', { name: '验证码' }).fill(server.lastCode(address) ?? '');
  await screen.getByRole('button', { name: '绑定邮箱' }).last().click();
  return { screen, check: page.getByRole('dialog') };
}

test('an address is bound with the code that reached it', async ({ page, server, member }) => {
  const { screen, check } = await beginToBind(page, server, member.user);
  // Nobody has signed in on this device lately, so a check comes up. Its messages stand above it.
  await check.getByRole('button', { name: /手机验证/ }).click();
  // A wrong code first, to see the refusal.
  await check.getByRole('textbox', { name: '请输入验证码' }).fill('000000');
  await check.getByRole('button', { name: '确定' }).first().click();
  // Matches only a toast that is open as a popover. Those lie in the browser's top layer, where
  // they can stand above an open dialog.
  await expect(page.locator('.van-toast:popover-open')).toContainText('验证码');
  await expect(check.getByRole('alert')).toContainText('验证码');
  // Goes back to the choice of ways, where prove begins.
  await check.getByRole('button', { name: '取消' }).click();
  await prove(check, server, member.user);
  await expect(page.getByText('邮箱绑定成功')).toBeVisible();
  await expect(screen).toContainText('bi**');
});

test('nothing changes when the user cancels while his code is being checked', async ({
  page,
  server,
  member,
}) => {
  const { screen, check } = await beginToBind(page, server, member.user);
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  // Holds the check of the code back until arrive is called, so that the user can cancel in
  // between.
  await page.route('**/verifySmsCode', async (route) => {
    await arrival;
    await route.continue();
  });
  // Returns after the tap on 确定 and doesn't wait for the answer, which is still held.
  await prove(check, server, member.user);
  await check.getByRole('button', { name: '取消' }).click();
  const checked = page.waitForResponse('**/verifySmsCode');
  arrive();
  await (await checked).finished();
  // The state expected below already holds before the answer comes. Without this pause the checks
  // could pass before a late answer had any effect.
  await page.waitForTimeout(500);
  await expect(check.getByRole('button', { name: /手机验证/ })).toBeVisible();
  await expect(screen).toContainText('未绑定');
});

test('a deletion is applied for with a code, and taken back', async ({ page, server, member }) => {
  await page.goto('/#/pages/mine/deleteAccount');
  const screen = shownPage(page);
  await prove(screen, server, member.user);
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
  await expect(screen).toContainText('请在7天后确认注销');
  await expect(screen).toContainText('还需等待7天');

  await page.reload();
  await expect(screen).toContainText('还需等待7天');
  await screen.getByRole('button', { name: '取消注销申请' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
  await expect(screen).toContainText('注销账号须知');
  // Asks the server itself, since the screen alone wouldn't prove that the application is gone.
  const { data } = await member.device.user('getDeleteRequestStatus');
  expect(data.hasApplied).toBe(false);
});

test('an account that is deleted leaves nothing on the phone', async ({ openPhone }) => {
  let passed = 0;
  // A server of its own, whose clock the test can put forward: now reads passed at each call, so a
  // later change takes effect at once.
  const server = await startTestServer({ now: () => Date.now() + passed });
  const { stored, user } = await signInMember(server);
  // The history is a trace of use that isn't part of the account, to see that it goes too.
  const page = await openPhone({ ...stored, zaozi_history: [{ input: '⿰木木' }] });
  await page.goto(`${server.url}/#/pages/mine/deleteAccount`);
  const screen = shownPage(page);
  const answer = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click();
  await prove(screen, server, user);
  await answer('确定');
  await expect(screen).toContainText('还需等待7天');

  // Eight days in milliseconds, one more than the seven that the screen asks for.
  passed = 8 * 86_400_000;
  await page.reload();
  await prove(screen, server, user);
  await screen.getByRole('button', { name: '确认注销' }).click();
  await answer('确定注销');
  await answer('立即注销');
  await answer('确定');
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/login/redirect');
  // The spread copies the entries into a plain object, so one text holds all keys and values for
  // the search.
  const left = await page.evaluate(() => JSON.stringify({ ...localStorage }));
  expect(left).not.toContain('⿰木木');
  expect(left).not.toContain(user.tel);
  await server.stop();
});
