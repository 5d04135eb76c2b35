import { readerOf } from '../src/reader/scripts';
import { CONVERSIONS } from '../src/vocabulary/conversions';
import { expect, shownPage, test } from './fixtures';

test('a book is found and read in a script, beside the Chinese', async ({ page }) => {
  await page.goto('/#/pages/read/translators');
  await shownPage(page)
    .getByRole('button', { name: /藏文转换/ })
    .click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/read/books');
  await shownPage(page).getByRole('searchbox').fill('千字');
  await shownPage(page).getByRole('button', { name: '千字文' }).click();
  await expect(shownPage(page).locator('.written').first()).toHaveText(/^[\u0F00-\u0FFF]+$/);
  await shownPage(page).locator('.tools button').click();
  await expect(shownPage(page).locator('.sentence .chinese').first()).toHaveText(/^天地玄黄/);
});

test('every script writes the first sentence of a book', async ({ page }) => {
  await page.goto('/');
  const url = encodeURIComponent('中华文化传统书籍/正文/sanzijing.txt');
  for (const { type } of CONVERSIONS) {
    await page.goto(`/#${readerOf(type)}?title=x&url=${url}`);
    const sentence = shownPage(page, readerOf(type).slice(1)).locator('.written').first();
    await expect(sentence, type).not.toContainText(/[人之初]/);
    await expect(sentence, type).not.toBeEmpty();
  }
});
