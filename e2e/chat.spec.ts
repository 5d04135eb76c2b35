/*
 * Plays the support chat from both ends: a member writes on the chat page, an administrator
 * answers at the desk, and calls through a member's device check or prepare what the server holds.
 * A test signs in on the server, puts the values it gets into the browser with store before the
 * first page opens, and then works the screen. A lost, slow or refusing network is made with
 * setOffline or with routes on the API calls. A message that hasn't arrived carries a button 未发送,
 * so the tests use its presence and count as the sign of delivery.
 */
import type { Route } from '@playwright/test';
import { AGREED, signInMember, store, type Member } from './device';
import { expect, glimpse, shownPage, test } from './fixtures';

// Nothing is stored by the fixtures here, so each test decides with store who is signed in.
test.use({ stored: {} });

test('a user asks and the team answers, also after a lost network', async ({
  context,
  openPhone,
  page,
  server,
}) => {
  const { stored, device } = await signInMember(server);
  await device.user('updateProfile', { userData: { nickname: '安娜' } });
  await store(context, stored);
  await page.goto('/#/pages/mine/mine');
  await page.getByRole('button', { name: '客服', exact: true }).click();
  // A locator is looked up anew at each use, so this one still works after the reload at the end.
  const chat = shownPage(page, 'pages/customer/chat');
  await expect(chat).toContainText('请问有什么可以帮您');
  // The name 发送 also matches a button 未发送, and a click on two matches fails. So this may only be
  // used on a screen where no message waits.
  const write = async (screen: typeof chat, text: string) => {
    await screen.getByRole('textbox').fill(text);
    await screen.getByRole('button', { name: '发送' }).click();
  };
  await write(chat, '女书键盘在哪里？');

  const admin = await signInMember(server, { administrator: true });
  // The administrator gets a phone of his own, so that both sides stay open and signed in at once.
  const desk = await openPhone(admin.stored);
  await desk.goto('/#/pages/customer/adminChatList');
  await shownPage(desk).getByRole('button', { name: '女书键盘在哪里？' }).click();
  const answers = shownPage(desk, 'pages/customer/adminChat');
  await write(answers, '在词典的搜索框下面');
  // The member's page isn't reloaded or touched here: the answer has to reach the open chat by
  // itself.
  await expect(chat).toContainText('在词典的搜索框下面');

  // Two messages that are sent at the same time.
  await write(answers, '还有别的问题吗？');
  // The call before returns after the tap, not after the delivery, so both messages can be under
  // way together.
  await write(chat, '还有一个：字体呢？');
  await expect(chat).toContainText('还有别的问题吗？');
  await expect(answers).toContainText('字体呢？');

  await context.setOffline(true);
  await write(chat, '谢谢');
  await expect(chat.getByRole('button', { name: '未发送' })).toBeVisible();
  await context.setOffline(false);
  // The reload throws away what the page holds in memory. The message arrives only if it was kept
  // somewhere that outlasts the page.
  await page.reload();
  // A count of 1 rules out both a lost message (0) and one that was sent again though it had
  // arrived (2).
  await expect(answers.getByText('谢谢')).toHaveCount(1);
  await expect(chat.getByText('谢谢')).toHaveCount(1);
  await expect(chat.getByRole('button', { name: '未发送' })).toBeHidden();
});

test('what is written without a network arrives after a restart, in order and in its account', async ({
  context,
  page,
  server,
}) => {
  const [anna, bo] = [await signInMember(server), await signInMember(server)];
  // Reads the contents from the server, not from the screen. The conversation is asked for first
  // because getMessages needs its id.
  const messagesOf = async ({ device }: Member) => {
    const ask = (action: string, data = {}) => device.call('customerService', { action, ...data });
    const { conversationId } = (await ask('getOrCreateConversation')).data;
    const { messages } = (await ask('getMessages', { conversationId })).data;
    return messages.map((one: { content: string }) => one.content);
  };
  // Changes the account without the login screen: overwrites the stored values and reloads. Other
  // keys stay as they are, so messages that the former user left waiting remain on the phone.
  const signIn = async ({ stored }: Member) => {
    await page.evaluate((values) => {
      // Stops calls under way: an answer could bring back the former user.
      window.stop();
      for (const [key, value] of Object.entries(values)) {
        localStorage.setItem(key, JSON.stringify(value));
      }
    }, stored);
    await page.reload();
  };
  await store(context, anna.stored);
  // Only API calls fail, so the page itself can still be opened, which it couldn't with the whole
  // context offline. The route belongs to the context and outlasts reloads.
  await context.route('**/api/**', (route) => route.abort());
  await page.goto('/#/pages/customer/chat');
  const chat = shownPage(page, 'pages/customer/chat');
  // Must be exact, since unsent messages on this screen have a button 未发送, which contains the same
  // word.
  const send = () => chat.getByRole('button', { name: '发送', exact: true }).click();
  const unsent = chat.getByRole('button', { name: '未发送' });
  await chat.getByRole('textbox').fill('这个字怎么读？');
  await send();
  await expect(unsent).toHaveCount(1);
  // The wait begins before the tap, or the event could pass unheard. It is awaited only after the
  // consent, which has to be given before the chooser opens.
  const choosing = page.waitForEvent('filechooser');
  await chat.getByRole('button', { name: '照片' }).click();
  await page.getByRole('button', { name: '同意' }).click();
  await (await choosing).setFiles('public/static/images/dailu.png');
  await send();
  await chat.getByRole('textbox').fill('谢谢');
  await send();
  await expect(unsent).toHaveCount(3);

  // The network returns before the account changes, so Anna's three messages could now be sent
  // under the wrong user if they weren't tied to hers.
  await context.unroute('**/api/**');
  await signIn(bo);
  // The greeting is awaited first, because a count of 0 would also hold on a page that is still
  // empty.
  await expect(chat).toContainText('请问有什么可以帮您');
  await expect(unsent).toHaveCount(0);
  await chat.getByRole('textbox').fill('你好');
  await send();
  // The whole list is compared, so one message of Anna's in this conversation would fail the test.
  await expect.poll(() => messagesOf(bo)).toEqual(['你好']);

  // Leaves the chat before Anna comes back: her messages must go out without the chat being
  // opened.
  await page.goto('/#/pages/mine/mine');
  await signIn(anna);
  // The picture was sent between the two texts and has to arrive there; its content reads [图片].
  await expect.poll(() => messagesOf(anna)).toEqual(['这个字怎么读？', '[图片]', '谢谢']);
});

test('a message on a slow line doesn’t show in the account that is chosen meanwhile', async ({
  context,
  page,
  server,
}) => {
  const [anna, bo] = [await signInMember(server), await signInMember(server)];
  const saved = { ...bo.user, token: bo.device.token, userInfo: bo.user };
  await store(context, { ...anna.stored, savedAccounts: JSON.stringify([saved]) });
  // The function given to a Promise runs at once, so letGo is the real resolve before anything can
  // call it. The empty function only gives it a first value.
  let letGo = () => {};
  const held = new Promise<void>((resolve) => (letGo = resolve));
  await page.route('**/api/call/customerService', async (route) => {
    // Holds back sending alone; other calls to the same address pass, so the second account's chat
    // can load. Once letGo is called, later messages aren't held either.
    if (route.request().postData()?.includes('sendMessage')) await held;
    await route.continue();
  });
  await page.goto('/#/pages/customer/chat');
  const chat = shownPage(page, 'pages/customer/chat');
  await expect(chat).toContainText('请问有什么可以帮您');
  await chat.getByRole('textbox').fill('这个字怎么读？');
  // Listens before the tap, and gets its response only after letGo, when the other account is
  // already on the screen.
  const told = page.waitForResponse(
    (answer) => !!answer.request().postData()?.includes('sendMessage'),
  );
  await chat.getByRole('button', { name: '发送', exact: true }).click();

  // Only the part after the # changes, so goto doesn't load the document anew and the held request
  // lives on.
  await page.goto('/#/pages/login/switchAccount');
  await page.getByRole('button', { name: `TarmeloID: ${bo.user.id}` }).click();
  // The switch must be complete before the chat opens, or it could still open for the first
  // account.
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
  await page.goto('/#/pages/customer/chat');
  await expect(chat).toContainText('请问有什么可以帮您');
  letGo();
  await (await told).finished();
  // Its own message comes after the other one's answer.
  await chat.getByRole('textbox').fill('你好');
  await chat.getByRole('button', { name: '发送', exact: true }).click();
  // Messages that still wait are left out. Given a list, toHaveText demands exactly these
  // elements, so Anna's message beside this one would fail.
  await expect(chat.locator('.own:not(.waits)')).toHaveText(['你好']);
});

test('a picture that waits leaves room to write, and the newest message stays in view', async ({
  context,
  page,
  server,
}) => {
  const { device, stored } = await signInMember(server);
  const { data } = await device.call('customerService', { action: 'getOrCreateConversation' });
  const { conversationId } = data;
  // Each call is awaited, which fixes the order, and the counter gives each message a clientTime
  // of its own.
  for (let clientTime = 1; clientTime <= 20; clientTime++) {
    const message = { content: `第${clientTime}句`, type: 'text', clientTime };
    await device.call('customerService', { action: 'sendMessage', conversationId, ...message });
  }
  // With this permission stored, the question 同意 that another test answers doesn't come up before
  // the file chooser.
  await store(context, { ...stored, permission_camera_album_chat: true });
  await page.goto('/#/pages/customer/chat');
  const chat = shownPage(page, 'pages/customer/chat');
  const newest = chat.getByText('第20句');
  await expect(newest).toBeInViewport({ ratio: 1 });

  const field = chat.getByRole('textbox');
  // Measured before the picture is chosen, to compare with the width beside it.
  const widthBefore = (await field.boundingBox())?.width;
  const choosing = page.waitForEvent('filechooser');
  await chat.getByRole('button', { name: '照片' }).click();
  await (await choosing).setFiles('public/static/images/dailu.png');
  await expect(chat.getByRole('button', { name: '删除' })).toBeVisible();
  const box = await field.boundingBox();
  const send = await chat.getByRole('button', { name: '发送', exact: true }).boundingBox();
  expect(box?.width).toBe(widthBefore);
  // The button's top must lie above the field's bottom, so it hasn't slipped to a row below. With
  // a field at 600 that is 40 high, it must start above 640.
  expect(send?.y).toBeLessThan((box?.y ?? 0) + (box?.height ?? 0));
  await expect(newest).toBeInViewport({ ratio: 1 });

  // Makes the page lower, as a phone's keyboard does.
  const { width, height } = page.viewportSize() ?? { width: 0, height: 0 };
  await page.setViewportSize({ width, height: height - 300 });
  await expect(newest).toBeInViewport({ ratio: 1 });
});

test('the Enter key and a double tap send a message, but not the Enter that ends the typing of pinyin', async ({
  context,
  page,
  server,
}) => {
  const { stored } = await signInMember(server);
  await store(context, stored);
  await page.goto('/#/pages/customer/chat');
  const chat = shownPage(page, 'pages/customer/chat');
  await expect(chat).toContainText('请问有什么可以帮您');
  const field = chat.getByRole('textbox');
  await field.fill('nvshu');
  // While an input method is composing, browsers mark the Enter that accepts the pinyin with
  // isComposing or with the key code 229. Either mark alone must keep nvshu from being sent;
  // otherwise it would turn up among the own messages below.
  for (const mark of [{ isComposing: true }, { keyCode: 229 }]) {
    await field.dispatchEvent('keydown', { key: 'Enter', ...mark });
  }
  await field.fill('女书');
  await field.press('Enter');
  await expect(chat.locator('.own')).toHaveText('女书');

  await field.fill('你好');
  // Starts watching before the double tap, since a toast may be gone again by the time of a later
  // look.
  const message = glimpse(page, '.van-toast, .plain-message').then(() => 'told');
  // The second tap must neither send 你好 again nor complain that there is nothing to send.
  await chat.getByRole('button', { name: '发送' }).dblclick({ delay: 60 });
  await expect(chat.locator('.own')).toHaveText(['女书', '你好']);
  await page.waitForTimeout(500);
  // The race goes to the first promise in the list that is already settled. If a message was seen,
  // that is told; if the watch is still pending, the plain value silence wins at once.
  expect(await Promise.race([message, 'silence'])).toBe('silence');
});

test('a refused message says why, and goes with a tap', async ({ context, page, server }) => {
  const { stored } = await signInMember(server);
  await store(context, stored);
  await page.goto('/#/pages/customer/chat');
  const chat = shownPage(page, 'pages/customer/chat');
  await expect(chat).toContainText('请问有什么可以帮您');
  // The refusal is a normal response with a code in its body, unlike an aborted call, so the chat
  // can tell the reason tooLarge as 内容过大. Other actions go on to the server.
  const refuse = (route: Route) =>
    route.request().postData()?.includes('sendMessage')
      ? route.fulfill({ json: { result: { code: 400, reason: 'tooLarge', message: '' } } })
      : route.fallback();
  await page.route('**/api/call/customerService', refuse);
  await chat.getByRole('textbox').fill('你好');
  await chat.getByRole('button', { name: '发送' }).click();
  await expect(chat.locator('.own')).toContainText('内容过大');
  await page.unroute('**/api/call/customerService');
  await chat.getByRole('button', { name: '未发送' }).click();
  // The whole text must be 你好: the reason has to vanish once the message is sent.
  await expect(chat.locator('.own')).toHaveText('你好');
});

test('somebody who reads older messages stays there, and unseen messages stay unread', async ({
  context,
  page,
  server,
}) => {
  const { device, user } = await signInMember(server);
  const { data } = await device.call('customerService', { action: 'getOrCreateConversation' });
  const { conversationId } = data;
  // Counts on over all calls of write, so the first 70 messages are 第0句 to 第69句 and the next 60
  // run from 第70句 to 第129句.
  let written = 0;
  const write = async (count: number) => {
    // The end is worked out once, before written goes up; in the condition it would move along and
    // the loop wouldn't stop.
    for (const end = written + count; written < end; written++) {
      const message = { content: `第${written}句`, type: 'text', clientTime: written };
      await device.call('customerService', { action: 'sendMessage', conversationId, ...message });
    }
  };
  await write(70);

  const admin = await signInMember(server, { administrator: true });
  await store(context, admin.stored);
  await page.goto('/#/pages/customer/adminChatList');
  const inbox = shownPage(page, 'pages/customer/adminChatList');
  const row = inbox.getByRole('button', { name: `ID: ${user.id}` });
  await row.click();
  const chat = shownPage(page, 'pages/customer/adminChat');
  await expect(chat.getByRole('heading')).toHaveText(`ID: ${user.id}`);
  await expect(chat.getByText('第69句')).toBeInViewport();
  // Scrolls close to the top, where older messages are loaded.
  await chat.getByRole('log').evaluate((log) => log.scrollTo(0, 40));
  await expect(chat.locator('.message')).toHaveCount(70);
  // The older messages are put in above the place being read. The view must keep to 第20句 and not
  // jump to 第0句.
  await expect(chat.getByText('第20句')).toBeInViewport();
  // More than a page of them.
  await write(60);
  await expect(chat.locator('.message')).toHaveCount(130);
  await expect(chat.getByText('第20句')).toBeInViewport();

  // Written just before the chat is left, without waiting for it to appear there. The list must
  // show 1, not 61: the sixty before it were already loaded in the open chat. The next one,
  // written while the list is shown, makes 2.
  await write(1);
  await page.goBack();
  await expect(row.locator('b')).toHaveText('1');
  await write(1);
  await expect(row.locator('b')).toHaveText('2');
});

test('the help screen leads to the team, which asks a guest to sign in', async ({
  context,
  page,
}) => {
  await store(context, AGREED);
  await page.goto('/#/pages/customer/chat');
  const chat = shownPage(page, 'pages/customer/chat');
  await expect(chat.getByRole('status')).toHaveText('请先登录');
  await chat.getByRole('button', { name: '去登录' }).click();
  await expect(shownPage(page, 'pages/login/redirect')).toBeVisible();
  // The second way to the login: on the help screen the question comes in a dialog, not in the
  // chat page.
  await page.goto('/#/pages/settings/feedback');
  await shownPage(page, 'pages/settings/feedback').getByRole('button', { name: '客服' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '去登录' }).click();
  await expect(shownPage(page, 'pages/login/redirect')).toBeVisible();
});
