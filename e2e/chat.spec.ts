import { AGREED, signInMember, store } from './device';
import { expect, shownPage, test } from './fixtures';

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
  const chat = shownPage(page, 'pages/customer/chat');
  await expect(chat).toContainText('请问有什么可以帮您');
  const write = async (screen: typeof chat, text: string) => {
    await screen.getByRole('textbox').fill(text);
    await screen.getByRole('button', { name: '发送' }).click();
  };
  await write(chat, '女书键盘在哪里？');

  const admin = await signInMember(server, { administrator: true });
  const desk = await openPhone(admin.stored);
  await desk.goto('/#/pages/customer/adminChatList');
  await shownPage(desk).getByRole('button', { name: '女书键盘在哪里？' }).click();
  const answers = shownPage(desk, 'pages/customer/adminChat');
  await write(answers, '在词典的搜索框下面');
  await expect(chat).toContainText('在词典的搜索框下面');

  // Two that cross each other.
  await write(answers, '还有别的问题吗？');
  await write(chat, '还有一个：字体呢？');
  await expect(chat).toContainText('还有别的问题吗？');
  await expect(answers).toContainText('字体呢？');

  await context.setOffline(true);
  await write(chat, '谢谢');
  await expect(chat.getByRole('button', { name: '未发送' })).toBeVisible();
  await context.setOffline(false);
  await page.reload();
  await chat.getByRole('button', { name: '未发送' }).click();
  await expect(answers.getByText('谢谢')).toHaveCount(1);
  await expect(chat.getByText('谢谢')).toHaveCount(1);
  await expect(chat.getByRole('button', { name: '未发送' })).toBeHidden();
});

test('who reads back stays there, and what nobody saw stays unread', async ({
  context,
  page,
  server,
}) => {
  const { device, user } = await signInMember(server);
  const { data } = await device.call('customerService', { action: 'getOrCreateConversation' });
  const { conversationId } = data;
  let written = 0;
  const write = async (count: number) => {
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
  await chat.getByRole('log').evaluate((log) => log.scrollTo(0, 40));
  await expect(chat.locator('.message')).toHaveCount(70);
  await expect(chat.getByText('第20句')).toBeInViewport();
  // More than a page of them.
  await write(60);
  await expect(chat.locator('.message')).toHaveCount(130);
  await expect(chat.getByText('第20句')).toBeInViewport();

  await write(1);
  await page.goBack();
  await expect(row.locator('b')).toHaveText('1');
});

test('the help screen leads to the team, which asks a guest to sign in', async ({
  context,
  page,
}) => {
  await store(context, AGREED);
  await page.goto('/#/pages/customer/chat');
  await expect(shownPage(page).getByRole('status')).toHaveText('请先登录');
  await page.goto('/#/pages/settings/feedback');
  await shownPage(page, 'pages/settings/feedback').getByRole('button', { name: '客服' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '去登录' }).click();
  await expect(shownPage(page, 'pages/login/redirect')).toBeVisible();
});
