/*
 * Tests the pages that write English words in Chinese characters, from the converter to the list
 * of words still to be filled in and the page for editing one. A worker starts one server on a
 * temporary content folder, and its tests share it, so a word saved by one stays saved for the
 * next. For that reason the tests that save use different words. Others replace or abort content
 * requests in the browser and leave the server's files alone.
 */
import type { Page } from '@playwright/test';
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { startTestServer, type TestServer } from '../server/testing';
import { signInMember } from './device';
import { expect, shownPage, test as base } from './fixtures';

const CONVERTER = '英语汉化/英语注音化/yingshe_zhuyin.json';
const SHARED = '英语汉化/映射/基础词汉化工作.json';
/**
 * An empty first argument makes a word that still has to be filled in.
 */
const entry = (written: string, ipa: string, meaning: string) => ({
  汉化: written,
  国际音标: ipa,
  释义: meaning,
});
/**
 * The tests rely on this order: 'water' comes first and is already done, and '100%' follows
 * 'apple' among the open words. 'world' has a single text for both ways of writing, while 'hello'
 * has one for each.
 */
const FILES = {
  [CONVERTER]: { hello: { ipa: '哈喽', zhuyin: 'ㄏㄜㄌㄡ' }, world: '沃德' },
  [SHARED]: {
    water: entry('沃特', 'ˈwɔtɚ', '水'),
    apple: entry('', 'ˈæpəl', '苹果'),
    '100%': entry('', '', '全部'),
    ...Object.fromEntries(
      Array.from({ length: 10_000 }, (_, n) => [`word${n}`, entry('', 'wɝd', `第${n}词`)]),
    ),
  },
};

/** The server has a content store of its own, whose words nobody else changes. */
const test = base.extend<object, { server: TestServer }>({
  server: [
    async ({}, use) => {
      // Each worker gets a folder with a unique name, so workers running side by side don't see
      // each other's saved words.
      const contentDir = await mkdtemp(join(tmpdir(), 'tarmelo-english-'));
      for (const [path, content] of Object.entries(FILES)) {
        await mkdir(dirname(join(contentDir, path)), { recursive: true });
        await writeFile(join(contentDir, path), JSON.stringify(content));
      }
      const server = await startTestServer({ contentDir });
      await use(server);
      // The server is stopped before its folder is removed, so it can't be reading or writing
      // there any more.
      await server.stop();
      await rm(contentDir, { recursive: true });
    },
    { scope: 'worker' },
  ],
});

const press = (page: Page, name: string | RegExp) =>
  shownPage(page).getByRole('button', { name }).click();
/**
 * A search field has the role searchbox and isn't matched here, so on the list page this doesn't
 * find the search.
 */
const field = (page: Page) => shownPage(page).getByRole('textbox');

test('English is written in characters, and what was converted comes back', async ({ page }) => {
  await page.goto('/#/pages/yingyuhanhua/index');
  const result = shownPage(page).locator('.result');
  await field(page).fill('Hello, world!');
  await press(page, '开始转换');
  await expect(result).toContainText('哈喽 沃德');
  // A name given as a string also matches within longer names; the anchors leave only the button
  // that says just this.
  await press(page, /^注音$/);
  await press(page, '开始转换');
  await expect(result).toContainText('ㄏㄜㄌㄡ 沃德');

  // Of 600 characters the first 500 stay, and a message tells of the limit.
  await field(page).fill('a'.repeat(600));
  await expect(page.getByText('文本不能超过500个字符')).toBeVisible();
  await expect(field(page)).toHaveValue('a'.repeat(500));
  await page.reload();
  // In a window this low, the result has to be scrolled into view after the old conversion is
  // chosen.
  await page.setViewportSize({ width: 390, height: 400 });
  await press(page, /哈喽 沃德/);
  await expect(result.getByRole('heading')).toBeInViewport({ ratio: 1 });
  await expect(field(page)).toHaveValue('Hello, world!');

  await shownPage(page).locator('.history').getByRole('button', { name: '清空' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(shownPage(page).locator('.history')).toBeHidden();
});

test('a word that is filled in is done, on this device and for everybody', async ({
  page,
  browser,
  baseURL,
}) => {
  await page.goto('/#/pages/yingyuhanhua/completion');
  const row = (word: string) => shownPage(page).getByRole('listitem').filter({ hasText: word });
  await expect(row('apple')).toBeVisible();
  await expect(row('water')).toBeHidden();
  await page.getByRole('searchbox').fill('苹果');
  await row('apple').click();

  await expect(shownPage(page).getByRole('heading', { name: 'apple' })).toBeVisible();
  await field(page).fill('阿婆');
  await press(page, '保存');
  await expect(page.getByText('已保存并同步到云端')).toBeVisible();
  await press(page, '添加为参考');
  await expect(page.getByText('已添加为参考')).toBeVisible();
  await expect(shownPage(page).getByRole('definition')).toHaveText('阿婆');
  // The next open word has a percent sign, which must be escaped wherever the word becomes part of
  // an address.
  await press(page, '下一个');
  await expect(shownPage(page).getByRole('heading', { name: '100%' })).toBeVisible();

  // If a word didn't reach the server, the screen says so, and the next save brings it along.
  await page.route('**/api/call/updateWordMapping', (route) => route.abort());
  await field(page).fill('全部儿');
  await press(page, '保存');
  await expect(page.getByText('已保存到本机，未能同步到云端')).toBeVisible();
  await page.unroute('**/api/call/updateWordMapping');

  await page.goBack();
  // Thousands of words are still open, so an empty list means that the search for 苹果 was kept and
  // 'apple' has left the open words.
  await expect(shownPage(page).getByText('未找到单词')).toBeVisible();
  // The three are 'water', 'apple' and '100%'. The last one counts although its save reached only
  // this device.
  await press(page, '已完成 (3)');
  await expect(row('apple')).toContainText('阿婆');
  await page.getByRole('searchbox').fill('100%');
  await row('100%').click();
  await expect(field(page)).toHaveValue('全部儿');
  await press(page, '添加为参考');
  await expect(page.getByText('已添加为参考')).toBeVisible();

  // A new context shares no storage with the page, so the answer shows what the server holds for
  // everybody.
  const others = await browser.newContext({ baseURL });
  const answer = await others.request.get(`/content/${encodeURI(SHARED)}`);
  expect(await answer.json()).toMatchObject({
    apple: { 汉化: '阿婆' },
    '100%': { 汉化: '全部儿' },
  });
  await others.close();
});

test.describe('signed in', () => {
  test.use({
    stored: async ({ server }, use) => use((await signInMember(server)).stored),
  });

  test('what is typed without a network outlives the sign-out, and goes with the next one', async ({
    page,
    context,
    request,
  }) => {
    const call = '**/api/call/updateWordMapping';
    await page.route(call, (route) => route.abort());
    await page.goto('/#/pages/yingyuhanhua/edit?word=word5');
    await field(page).fill('沃五');
    await press(page, '保存');
    await expect(page.getByText('已保存到本机，未能同步到云端')).toBeVisible();

    await page.goto('/#/pages/mine/settings');
    await press(page, '退出登录');
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
    // Waits for the sign-out to be over while the call is still blocked; otherwise the text could
    // reach the server before it.
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
    await page.unroute(call);
    await context.setOffline(true);
    await context.setOffline(false);
    // The request fixture is separate from the page's context, so its calls are touched neither by
    // the route nor by the offline switch.
    await expect
      .poll(async () => (await (await request.get(`/content/${encodeURI(SHARED)}`)).json()).word5)
      .toMatchObject({ 汉化: '沃五' });
  });
});

test('two tabs keep what both save, and only a refused text is complained of', async ({
  page,
  context,
}) => {
  const address = (word: string) => `/#/pages/yingyuhanhua/edit?word=${word}`;
  // Both tabs belong to one context and share its storage, but each has its own state in memory.
  const other = await context.newPage();
  await page.goto(address('word1'));
  await expect(field(page)).toBeVisible();
  // The second tab opens before the first one saves, so each may hold a copy that lacks the
  // other's word. Writing back such a copy whole would lose a text.
  await other.goto(address('word2'));
  await field(other).fill('办假证');
  await press(other, '保存');
  await expect(other.getByText('“办假证”含有不能使用的字词')).toBeVisible();

  await field(page).fill('沃德\n万');
  await press(page, '保存');
  await expect(page.getByText('已保存并同步到云端')).toBeVisible();
  await expect(shownPage(page).getByRole('definition')).toHaveText('沃德 万');
  await page.goto(address('word2'));
  // Going to an address that differs only after the # keeps the app running. The reload makes this
  // tab read the other tab's text from storage.
  await page.reload();
  await expect(field(page)).toHaveValue('办假证');
});

test('a reload stays at the word, also in a changed list, unless an address names another', async ({
  page,
}) => {
  const heading = shownPage(page).locator('h1[lang=en]');
  const words = { one: {}, two: {}, three: {}, four: {} };
  // Playwright asks the newest matching route first, so a further call replaces the earlier
  // answer.
  const serve = (json: object) => page.route('**/content/**', (route) => route.fulfill({ json }));
  /** Starts the app again, with another file and without the device's copy of the old one. */
  const reloadWith = async (json: object) => {
    await serve(json);
    await page.evaluate(async () => {
      // Deleting a database can wait for open connections to close, which the reload brings about.
      for (const { name } of await indexedDB.databases()) indexedDB.deleteDatabase(name ?? '');
    });
    await page.reload();
  };
  await serve(words);
  await page.goto('/#/pages/yingyuhanhua/edit?filter=incomplete&index=1&word=two');
  await expect(heading).toHaveText('two');
  await press(page, '下一个');
  await expect(heading).toHaveText('three');
  await page.reload();
  await expect(heading).toHaveText('three');

  // 'three' moves from place 2 to place 3, so keeping the old place would show 'two'.
  await reloadWith({ zero: {}, ...words });
  await expect(heading).toHaveText('three');
  // 'three' is gone and 'four' has taken place 2. The page shows 'two', the word that the address
  // named.
  await reloadWith({ one: {}, two: {}, four: {} });
  await expect(heading).toHaveText('two');

  await press(page, '下一个');
  // The step before led on to another word, but a newly entered address counts for more than the
  // remembered place.
  await page.goto('/#/pages/yingyuhanhua/edit?filter=incomplete&index=0&word=one');
  await expect(heading).toHaveText('one');
});

test('a file that doesn’t come is asked for again', async ({ page }) => {
  // An error's JSON isn't taken for the list of words.
  await page.route('**/content/**', (route) => route.fulfill({ status: 503, json: { no: 'noh' } }));
  await page.goto('/#/pages/yingyuhanhua/index');
  await field(page).fill('no');
  await press(page, '开始转换');
  await expect(page.getByText('加载失败，请检查网络')).toBeVisible();
  await page.goto('/#/pages/yingyuhanhua/completion');
  await expect(shownPage(page).getByText('加载失败，请检查网络')).toBeVisible();
  await page.unroute('**/content/**');
  await press(page, '重试');
  await press(page, /^全部/);
  await expect(shownPage(page).getByRole('listitem').first()).toContainText('water');
  // The button has to be there to be pressed: the 10,003 words aren't all listed at once.
  await press(page, '加载更多');

  // Once the file has come, it is there without a network too.
  await page.route('**/content/**', (route) => route.abort());
  await page.goto('/#/pages/yingyuhanhua/edit?word=apple');
  await expect(shownPage(page).getByRole('heading', { name: 'apple' })).toBeVisible();
  await page.goto('/#/pages/yingyuhanhua/completion');
  await expect(shownPage(page).getByRole('listitem').first()).toBeVisible();
});
