import type { Page } from '@playwright/test';
import { cutTexts } from './cutTexts';
import { expect, shownPage, test } from './fixtures';

type Answer = (data: { action: string }) => object | undefined;

/** Answers in the server's place; without an answer the call gets lost. */
const answerNews = (page: Page, answer: Answer) =>
  page.route('**/api/call/newsService', async (route) => {
    const result = answer(route.request().postDataJSON());
    await (result ? route.fulfill({ json: { result } }) : route.abort());
  });

const sentences = (count: number, mark: string, length = 1) =>
  Array.from({ length: count }, (_, place) => `${place + 1}${'x'.repeat(length)}${mark}`).join(' ');

const long = {
  title: 'Dài',
  textHanNom: sentences(20, '。', 300),
  text: sentences(20, '.').replace('3x', '<img src=x onerror="document.title=1"><b>3x</b>'),
};

async function swipe(page: Page, from: number, to: number) {
  const client = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    client.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: x === undefined ? [] : [{ x, y: 400 }],
    });
  await touch('touchStart', from);
  for (let step = 1; step <= 5; step++) {
    await touch('touchMove', from + ((to - from) * step) / 5);
    // A real finger takes its time, so the page can follow it.
    await page.waitForTimeout(60);
  }
  await touch('touchEnd');
}

test('a poem in Hán-Nôm is read, alone and beside its Vietnamese text', async ({ page }) => {
  await page.goto('/#/pages/read/detail?id=truyen-kieu');
  const reader = shownPage(page);
  await expect(reader).toContainText('第 1 页，共 1 页');
  await expect(reader).toContainText('𡨸才𡨸命窖羅恄饒');
  await expect(reader).not.toContainText('Trăm năm');
  await reader.getByRole('button', { name: '双文' }).click();
  await expect(page.getByText('已切换到双文')).toBeVisible();
  await expect(reader.locator('.pair').first()).toContainText('𤾓𢆥𥪝𡎝𠊛些');
  await expect(reader.locator('.pair').first()).toContainText('Trăm năm trong cõi người ta');
  await reader.getByRole('button', { name: '单文' }).click();
  await expect(page.getByText('已切换到汉喃')).toBeVisible();
  await expect(reader).not.toContainText('Trăm năm');
});

test('pages turn with a finger, a key, a button and their number', async ({ page }) => {
  await answerNews(page, () => ({ code: 0, data: long }));
  await page.goto('/#/pages/read/detail?id=1');
  const reader = shownPage(page);
  const isOn = (number: number) => expect(reader).toContainText(`第 ${number} 页，共 5 页`);
  await isOn(1);
  await page.waitForTimeout(400);
  await swipe(page, 200, 270);
  await isOn(1);
  await swipe(page, 300, 100);
  await isOn(2);
  await page.keyboard.press('ArrowRight');
  await isOn(3);
  await reader.getByRole('button', { name: '上一页' }).click();
  await isOn(2);
  const field = reader.getByRole('textbox', { name: '页码' });
  await field.fill('5');
  await field.blur();
  await isOn(5);
  await field.fill('9');
  await field.blur();
  await expect(field).toHaveValue('5');
  await swipe(page, 300, 100);
  await expect(reader.getByText('已经是最后一页')).toBeVisible();
});

test('an article opens where it was left, after a reload and a way back and forward', async ({
  page,
}) => {
  await answerNews(page, () => ({ code: 0, data: long }));
  await page.goto('/#/pages/read/translators');
  await page.goto('/#/pages/read/detail?id=1');
  const reader = shownPage(page, 'pages/read/detail');
  const sheet = reader.locator('.sheet').last();
  const top = () => sheet.evaluate((element) => element.scrollTop);
  const isThere = async (text: string) => {
    await expect(reader).toContainText(text);
    // The text may still move when its font arrives.
    await expect.poll(top).toBeGreaterThan(100);
  };
  const kept = () => page.evaluate(() => JSON.stringify(history.state));
  await reader.getByRole('button', { name: '下一页' }).click();
  await expect(reader.locator('.sheet')).toHaveCount(1);
  await sheet.evaluate((element) => element.scrollTo(0, 120));
  // A few pixels more when the font arrives meanwhile.
  await expect.poll(kept).toMatch(/"top":12\d/);
  await page.reload();
  await isThere('第 2 页，共 5 页');
  await reader.getByRole('button', { name: '双文' }).click();
  await expect(reader).toContainText('第 1 页，共 3 页');
  await reader.getByRole('button', { name: '下一页' }).click();
  await expect(reader.locator('.sheet')).toHaveCount(1);
  await sheet.evaluate((element) => element.scrollTo(0, 120));
  await expect.poll(kept).toMatch(/"page":2,"top":12\d/);
  await page.goBack();
  await expect(reader).toBeHidden();
  await page.goForward();
  await isThere('第 2 页，共 3 页');
});

test('each page shows eight pairs, and nothing in a text acts', async ({ page }) => {
  await answerNews(page, () => ({ code: 0, data: long }));
  await page.goto('/#/pages/read/detail?id=1');
  const reader = shownPage(page);
  await reader.getByRole('button', { name: '双文' }).click();
  await expect(reader).toContainText('第 1 页，共 3 页');
  await expect(reader.locator('.pair')).toHaveCount(8);
  await expect(reader.locator('.pair').nth(2)).toContainText('3x');
  await page.keyboard.press('ArrowLeft');
  await reader.getByRole('button', { name: '下一页' }).click();
  await reader.getByRole('button', { name: '下一页' }).click();
  await expect(reader.locator('.pair').last()).toContainText(/^20x+20x$/);
});

test('an article comes from the list, is missing, or can be asked for again', async ({ page }) => {
  const lists = [undefined, { news: [] }, { news: [{ _id: 7 }, { _id: 8, text: '八' }] }];
  await answerNews(page, ({ action }) => {
    if (action !== 'getNews') return { code: 404 };
    const data = lists.shift();
    return data && { code: 0, data };
  });
  await page.goto('/#/pages/read/detail?id=6');
  const reader = shownPage(page);
  await expect(reader).toContainText('网络请求错误');
  await reader.getByRole('button', { name: '重试' }).click();
  await expect(reader).toContainText('未找到对应的文章内容');
  await page.goto('/#/pages/read/detail?id=8');
  await expect(shownPage(page)).toContainText('八');
  await page.goto('/#/pages/read/detail');
  await expect(page.getByText('无效的文章ID')).toBeVisible();
  await expect(shownPage(page)).toContainText('八');
});

for (const language of ['id', 'ms', 'ta']) {
  test.describe(`on the smallest phone, in ${language}`, () => {
    test.use({
      stored: { privacyAgreed: true, app_language: language },
      viewport: { width: 320, height: 568 },
    });

    test('all buttons of the reader have room', async ({ page }) => {
      await page.goto('/#/pages/read/detail?id=truyen-kieu');
      await expect(shownPage(page)).toContainText('𡨸才𡨸命窖羅恄饒');
      await page.evaluate(() => document.fonts.ready);
      expect(await cutTexts(page)).toEqual([]);
    });
  });
}
