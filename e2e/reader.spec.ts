/*
 * Opens books in the readers and looks at what reaches the screen: the converted text, the Chinese
 * beside it, the layout and the place in the book. `openBook` answers for a made-up text itself,
 * so a test can choose its length and content, and `openOver` first puts a page below the reader
 * for the way back. Positions are compared by the row that `firstRow` finds, because pixels mean
 * nothing once the layout has changed. Other tests withhold tables, books or the catalogue to see
 * what the reader falls back on.
 */
import type { Page } from '@playwright/test';
import { readerOf } from '../src/reader/scripts';
import { CONVERSIONS } from '../src/vocabulary/conversions';
import { AGREED } from './device';
import { expect, shownPage, test } from './fixtures';

/** Opens a book of the store, or one whose text is given. */
async function openBook(page: Page, type: string, text?: string) {
  const url = text === undefined ? '中华文化传统书籍/正文/sanzijing.txt' : 'book.txt';
  // The route must stand before the page asks for the book. The comparison with `undefined` lets
  // an empty text count as given.
  if (text !== undefined) await page.route('**/book.txt', (route) => route.fulfill({ body: text }));
  await page.goto(`/#${readerOf(type)}?title=x&url=${encodeURIComponent(url)}`);
}

/** Opens a reader over another page. */
async function openOver(page: Page, url: string) {
  await page.goto('/#/pages/read/translators');
  // The first page must be shown before the reader is opened, or the way back might have nothing
  // to return to.
  await expect(shownPage(page, 'pages/read/translators')).toBeVisible();
  await page.goto(`/#${url}`);
}

const written = (page: Page) => shownPage(page).locator('.written:visible');
const chinese = (page: Page) => shownPage(page).locator('.chinese:visible');
const button = (page: Page, name: string | RegExp) => shownPage(page).getByRole('button', { name });
const book = (sentences: number) =>
  Array.from({ length: sentences }, (_, index) => `人${index + 1}。`).join('\n');

test('a book is found and read in a script, beside the Chinese', async ({ page }) => {
  await page.goto('/#/pages/read/translators');
  // Scripts are found by pinyin as well as by characters, and books below even with title marks
  // around the pinyin.
  await shownPage(page).getByRole('searchbox').fill('bahaspa');
  await expect(button(page, /转换/)).toHaveText(/八思巴文转换/);
  await shownPage(page).getByRole('searchbox').fill('藏文');
  await button(page, /藏文转换/).click();
  await expect(shownPage(page).locator('.book')).toHaveCount(10);
  await shownPage(page).getByRole('searchbox').fill('《qianzi》');
  await expect(shownPage(page)).toContainText('找到 1 个相关文本');
  await button(page, '千字文').click();
  await expect(written(page).first()).toHaveText(/^[\u0F00-\u0FFF]+$/);
  await button(page, '双文').click();
  await expect(page.getByText('已切换到双文模式')).toBeVisible();
  await expect(chinese(page).first()).toHaveText(/^天地玄黄/);
});

test('every script writes the first sentence of a book', async ({ page }) => {
  await page.goto('/');
  for (const { type } of CONVERSIONS) {
    await openBook(page, type);
    // The reader is named by its route, without the leading slash, so a sentence of the reader
    // opened before isn't taken for this one's.
    const sentence = shownPage(page, readerOf(type).slice(1)).locator('.written').first();
    await expect(sentence, type).not.toContainText(/[人之初]/);
    // An empty sentence would pass the line above.
    await expect(sentence, type).not.toBeEmpty();
  }
});

test('pairs come in batches, to the end of the book, and stay as they were left', async ({
  page,
}) => {
  await openBook(page, 'cyrillic', book(130));
  await button(page, '双文').click();
  // A string has to match the whole text: this reader shows the Chinese without its full stop,
  // while the Mongolian one below keeps it.
  await expect(chinese(page).first()).toHaveText('人1');
  // 130 sentences less 90 leave a first batch of 40.
  await expect(button(page, '加载更多 (剩余: 90)')).toBeAttached();
  // Each new batch moves the end further down, so the scrolling is repeated until the last pair is
  // there. The short timeout ends a vain attempt quickly.
  await expect(async () => {
    await shownPage(page).locator('.rest').scrollIntoViewIfNeeded();
    await expect(chinese(page).last()).toHaveText('人130', { timeout: 300 });
  }).toPass();
  await expect(shownPage(page)).toContainText('已经到底了');
  await button(page, '单文').click();
  await expect(chinese(page)).toHaveCount(0);
  await button(page, '双文').click();
  await expect(chinese(page).last()).toHaveText('人130');
});

test('no line ends within the kana of a character, and nothing invisible is copied with them', async ({
  page,
}) => {
  await openBook(page, 'jiaming', `${'双床光学'.repeat(20)}。`);
  const text = written(page).first();
  // The pattern covers the whole text, so a character that is neither kana, tone mark nor the
  // final full stop fails, even if it can't be seen.
  await expect(text).toHaveText(/^[\u3040-\u30FFˊˇˋ˙]+。$/);
  const lines = await text.evaluate((element) => {
    // An inline element has one rectangle for each line it touches, so any other number than one
    // means a broken character. The different tops count the lines.
    const characters = [...element.querySelectorAll('.mark')].map((one) => one.getClientRects());
    return {
      broken: characters.filter(({ length }) => length !== 1).length,
      tops: new Set(characters.map(([line]) => line?.top)).size,
      isTooWide: element.scrollWidth > element.clientWidth,
    };
  });
  expect(lines).toEqual({ broken: 0, tops: expect.any(Number), isTooWide: false });
  // Without several lines, the absence of broken characters would prove nothing.
  expect(lines.tops).toBeGreaterThan(5);
});

/** The row that stands first on the screen. */
const firstRow = (page: Page) =>
  shownPage(page)
    .locator('.sheet:visible')
    .evaluate((element) => {
      const { left, top } = element.getBoundingClientRect();
      const rows = [...element.querySelectorAll('li')];
      // The margin of 8 pixels passes over a row that is almost gone: with the sheet's top at 100,
      // a row ending at 105 is skipped and one ending at 130 is taken. The two conditions serve
      // rows and columns alike.
      const row = rows.find((one) => {
        const place = one.getBoundingClientRect();
        return place.right > left + 8 && place.bottom > top + 8;
      });
      return row?.textContent;
    });

test('a book opens where it was left, after a reload and a way back and forward', async ({
  page,
}) => {
  await page.goto('/#/pages/read/translators');
  await openBook(page, 'mongolian', book(3000));
  await expect(written(page).first()).toBeVisible();
  const sheet = shownPage(page).locator('.sheet:visible');
  // The app keeps the position in the top entry of its stack in the history. As JSON, two readings
  // can be compared as strings.
  const kept = () => page.evaluate(() => JSON.stringify(history.state.stack.at(-1).saved));
  /** The position is kept a moment after the last scrolling, also after that of a changed layout. */
  const atRest = async () => {
    let before: string;
    do {
      before = await kept();
      await page.waitForTimeout(700);
    } while ((await kept()) !== before);
    return before;
  };
  const readOn = async (by: number, isSideways = false) => {
    // The position must be at rest before the scrolling, or a late write from an earlier movement
    // would pass for the new one. It must rest again before the row is read.
    const before = await atRest();
    await sheet.evaluate((element, to) => element.scrollBy(to), {
      [isSideways ? 'left' : 'top']: by,
    });
    await expect.poll(kept).not.toBe(before);
    await atRest();
    return firstRow(page);
  };
  const passage = await readOn(9000);
  await page.reload();
  await expect.poll(() => firstRow(page)).toBe(passage);

  await button(page, '双文').click();
  // The pairs begin at their own start, not at the place reached in the single text.
  await expect(chinese(page).first()).toHaveText('人1。');
  // Pairs come in batches, so one scroll may get no further than those loaded so far.
  await readOn(9000);
  await readOn(9000);
  await button(page, '竖排').click();
  const pair = await readOn(200, true);
  // Two digits or more show that the row lies beyond the first nine, so its return after going
  // forward isn't just the beginning of the book.
  expect(pair).toMatch(/人\d\d+。/);
  await page.goBack();
  await expect(shownPage(page, 'pages/read/translators')).toBeVisible();
  await page.goForward();
  await expect.poll(() => firstRow(page)).toBe(pair);
  await button(page, '单文').click();
  await expect(button(page, '横排')).toBeVisible();
  // The single text still has its own place, though the pairs moved on and the layout changed from
  // rows to columns meanwhile.
  await expect.poll(() => firstRow(page)).toBe(passage);
});

test('Mongolian stands in columns, and the place in the book stays', async ({ page }) => {
  await openBook(page, 'mongolian', book(130));
  await button(page, '双文').click();
  await expect(chinese(page).first()).toHaveText('人1。');
  const sheet = shownPage(page).locator('.sheet:visible');
  await sheet.evaluate((element) => element.scrollTo(0, 1500));
  const first = () => firstRow(page);
  await expect.poll(first).toBeTruthy();
  const read = await first();
  await button(page, '竖排').click();
  await expect(page.getByText('已切换到竖排')).toBeVisible();
  await expect.poll(first).toBe(read);
  // The browser limits a value that is too large, so this goes to the right-hand end, where the
  // button for more stands.
  await sheet.evaluate((element) => element.scrollTo(element.scrollWidth, 0));
  await button(page, /^加载更多$/).click();
  // The attribute gives the size of the list without counting rows: 60 of the 130 sentences.
  await expect(sheet.locator('li').last()).toHaveAttribute('aria-setsize', '60');
});

test('without its table a book stays Chinese, and a lost book can be asked for again', async ({
  page,
}) => {
  await page.route('**/hanzi_tibetan.json', (route) => route.abort());
  await openBook(page, 'tibetan', '道可道，非常道。');
  await expect(page.getByText('藏文转换失败')).toBeVisible();
  await expect(written(page)).toHaveText('道可道，非常道。');

  await page.route('**/lost.txt', (route) => route.fulfill({ status: 404 }));
  await page.goto(`/#${readerOf('cyrillic')}?title=x&url=lost.txt`);
  await expect(shownPage(page)).toContainText('加载书籍内容失败 (HTTP 404)');
  // The newest route for an address is asked first, so each of these replaces the answer before
  // it: an error, then an empty book, then a text.
  await page.route('**/lost.txt', (route) => route.fulfill({ body: '' }));
  await button(page, '重试').click();
  await expect(shownPage(page)).toContainText('加载书籍内容失败: 暂无内容');
  await page.route('**/lost.txt', (route) => route.fulfill({ body: '人' }));
  await button(page, '重试').click();
  await expect(written(page)).toHaveText('жэнь ');
});

test('an old copy of its table serves when no newer one comes', async ({ page }) => {
  // This first opening fetches the table and leaves a copy for the second.
  await openBook(page, 'tibetan');
  await expect(written(page).first()).toHaveText(/^[\u0F00-\u0FFF]+$/);
  await page.route('**/hanzi_tibetan.json', (route) => route.abort());
  // Eight days make the copy old enough for the app to ask for a newer table, which the route
  // refuses. The time is set before the reload, so the app starts with it.
  await page.clock.setFixedTime(Date.now() + 8 * 86_400_000);
  await page.reload();
  await expect(page.getByText('使用缓存数据')).toBeVisible();
  await expect(written(page).first()).toHaveText(/^[\u0F00-\u0FFF]+$/);
});

test.describe('a text that another screen hands over', () => {
  const tempBookData = { originalText: '甲。\n\n乙。', content: 'A B。\n\nC。' };
  // `use` replaces the whole stored state and merges nothing, so `AGREED` has to be put in again.
  test.use({ stored: { ...AGREED, tempBookData } });

  test('stands as it is beside its Chinese, and its record goes with the reader', async ({
    page,
  }) => {
    await openOver(page, `${readerOf('tibetan')}?mode=temp`);
    // The content comes converted already, so the reader must leave its letters alone. Blank lines
    // divide both texts, and the parts are paired by their order.
    await expect(written(page).first()).toHaveText('A B。');
    await button(page, '双文').click();
    await expect(chinese(page)).toHaveText(['甲。', '乙。']);
    const stored = () => page.evaluate(() => localStorage.getItem('tempBookData'));
    expect(await stored()).toBeTruthy();
    await page.goBack();
    // The record is there as long as the reader is open, and is removed on leaving it.
    await expect.poll(stored).toBeNull();
  });
});

test('an address shows no foreign text or picture, unless the catalogue names it', async ({
  page,
}) => {
  const foreign = 'https://other.example';
  let isNamed = false;
  const asked: string[] = [];
  await page.route(`${foreign}/**`, (route) => {
    asked.push(route.request().url());
    // The header lets the page read an answer from another origin. Without it, the browser would
    // refuse the book even when the catalogue names it.
    return route.fulfill({ body: '人', headers: { 'access-control-allow-origin': '*' } });
  });
  await page.route('**/books.json', (route) =>
    route.fulfill({ json: { books: isNamed ? [{ url: `${foreign}/a.txt` }] : [] } }),
  );
  const reader = `${readerOf('cyrillic')}?url=${encodeURIComponent(`${foreign}/a.txt`)}`;
  await openOver(page, reader);
  await expect(page.getByText('无效的书籍URL')).toBeVisible();
  await expect(shownPage(page, 'pages/read/translators')).toBeVisible();

  // The last address begins with a slash like a local path, but two slashes name another host.
  // Just the first picture may be left.
  const pictures = ['/content/a.png', `${foreign}/a.png`, '//other.example/b.png'];
  const images = encodeURIComponent(JSON.stringify(pictures));
  await page.goto(`/#/pages/memo/image-preview?images=${images}`);
  await expect(shownPage(page).locator('.dots button')).toHaveCount(1);
  // It isn't enough that nothing foreign is shown: no request may have gone out, either.
  expect(asked).toEqual([]);

  isNamed = true;
  await page.goto(`/#${reader}`);
  await expect(written(page)).toHaveText('жэнь ');
});

test('a reader without a book says so and goes back', async ({ page }) => {
  // The address has no `url`, so the reader has nothing to load and returns to the page below it.
  await openOver(page, readerOf('yangwen'));
  await expect(page.getByText('无效的书籍URL')).toBeVisible();
  await expect(shownPage(page, 'pages/read/translators')).toBeVisible();
});
