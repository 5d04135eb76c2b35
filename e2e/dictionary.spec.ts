/*
 * Drives the dictionary pages in a real browser: searching, scrolling, opening words, typing on
 * the script keyboards, and working from what the device holds when files are late or the network
 * is gone. The helpers find rows and the search field within the shown page, and each test starts
 * from an address of its own. Several tests hold back, change or abort content requests; their
 * routes have to be in place before the page load they are meant for. The last tests share all
 * dictionaries among themselves and repeat one search-and-open pass for each.
 */
import type { Page } from '@playwright/test';
import { PAGES } from '../src/pages.config';
import { AGREED } from './device';
import { appIsKept, expect, shownPage, test } from './fixtures';

const rows = (page: Page) => shownPage(page).locator('.dictionary-row');
const searchBox = (page: Page) => shownPage(page).getByRole('searchbox');
/**
 * Clicks one key per character, so 'ma' presses m and then a. The exact match keeps a key with a
 * longer label from being taken for the letter.
 */
const press = async (page: Page, keys: string) => {
  for (const key of keys) await page.locator('.key').getByText(key, { exact: true }).click();
};

test('a dictionary finds, scrolls and opens a word that a reload keeps', async ({ page }) => {
  await page.goto('/#/pages/dict/huyuvue');
  await searchBox(page).fill('吃饭');
  await expect(rows(page).first().locator('.headword')).toHaveText('吃饭');
  await expect(rows(page).first().locator('mark').first()).toHaveText('吃饭');

  await searchBox(page).fill('这个词不存在');
  await expect(shownPage(page).getByRole('status')).toBeVisible();

  await searchBox(page).fill('一');
  await expect(rows(page).first().locator('.headword')).toHaveText(/^一/);
  await searchBox(page).fill('a');
  // The list has to be long before scrolling starts, or the limits on distance and row count below
  // would prove nothing.
  await expect.poll(() => rows(page).count()).toBeGreaterThan(10);
  const body = shownPage(page).locator('.page-body');
  // Asks for up to 6 × 1500 = 9000 pixels in steps, with a pause after each for the list to draw
  // further rows.
  for (let turn = 0; turn < 6; turn++) {
    await body.evaluate((element) => element.scrollBy(0, 1500));
    await page.waitForTimeout(100);
  }
  const scrolled = await body.evaluate((element) => element.scrollTop);
  expect(scrolled).toBeGreaterThan(3000);
  // Having scrolled this far with fewer than 60 rows in the document shows that rows out of view
  // are not kept there.
  expect(await rows(page).count()).toBeLessThan(60);

  // Rows still come and go: the one that is read has to be the one that is tapped.
  const tapped = await page.waitForFunction(() => {
    // Finding, clicking and reading happen in one run of script within the page, so no redraw can
    // put another row in between. Without a row in the middle the result is undefined, and
    // waitForFunction tries again.
    const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
    const row = middle?.closest<HTMLElement>('.dictionary-row');
    row?.click();
    return row?.querySelector('.headword')?.textContent;
  });
  const word = (await tapped.jsonValue())!;
  await expect(shownPage(page, 'pages/wordDetail/huyu').locator('h2.headword')).toHaveText(word);
  await page.reload();
  await expect(shownPage(page, 'pages/wordDetail/huyu').locator('h2.headword')).toHaveText(word);
});

test('words on the device show at once, and newer ones when they have come', async ({ page }) => {
  await page.goto('/#/pages/dict/huyuvue');
  await expect(rows(page).first()).toBeVisible();

  // A promise runs its function at once, so sendOn is the real resolve before the route below can
  // need it. The first visit above was not intercepted, which lets the device keep the unchanged
  // words.
  let sendOn = () => {};
  const sent = new Promise<void>((resolve) => (sendOn = resolve));
  await page.route(/\/content\/.*\.csv$/, async (route) => {
    await sent;
    const response = await route.fetch();
    // The new version differs in one word, so finding 新月 tells it apart from the kept copy.
    await route.fulfill({ response, body: (await response.text()).replaceAll('月亮', '新月') });
  });
  await page.reload();
  await expect(rows(page).first()).toBeVisible();
  await searchBox(page).fill('新月');
  // The files are still held back here: the list comes from the device, where 新月 isn't found.
  await expect(shownPage(page).getByRole('status')).toBeVisible();

  sendOn();
  await expect(async () => {
    // Emptying the field first makes the second fill a real change, so the search runs again on
    // whatever words are loaded by then. The short timeout leaves room for further rounds.
    await searchBox(page).fill('');
    await searchBox(page).fill('新月');
    await expect(rows(page).first()).toContainText('新月', { timeout: 1000 });
  }).toPass();
});

test('a word that has several rows shows what each of them says', async ({ page }) => {
  await page.goto('/#/pages/dict/yiyuvue');
  await searchBox(page).fill('ꉆ');
  await rows(page).filter({ hasText: '胃' }).first().click();
  const senses = shownPage(page).locator('.word .entry');
  // An array asks for exactly four entries in this order, so a missing, extra or swapped sense
  // fails.
  await expect(senses).toHaveText([/^1\.胃/, /^2\.八/, /^3\.站/, /^4\.能/]);
});

test('the copied address of a word opens it on another phone, as soon as there is a network', async ({
  openPhone,
  page,
}) => {
  await page.goto('/#/pages/dict/liuqiuyuvue');
  await shownPage(page).locator('.parts button').last().click();
  await rows(page).nth(1).click();
  const word = shownPage(page).locator('h2.headword');
  const text = (await word.textContent()) ?? '';

  const phone = await openPhone(AGREED);
  const vocabulary = /\/content\/.*\.tsv/;
  // The second phone has nothing stored of this vocabulary, so with these requests aborted it can
  // only offer to try again.
  await phone.route(vocabulary, (route) => route.abort());
  await phone.goto(page.url());
  const retry = shownPage(phone).getByRole('button', { name: '重试' });
  await expect(retry).toBeVisible();
  await phone.unroute(vocabulary);
  await retry.click();
  await expect(shownPage(phone).locator('h2.headword')).toHaveText(text);
  await expect(shownPage(phone).locator('.section').first()).toBeVisible();

  // Naxi's cards say less about the word than its dictionary does.
  await phone.goto('/#/pages/index/wordDetail?language=naxi&word=uɑ³¹');
  await expect(shownPage(phone)).toContainText('副词');
});

test('“constructor” and the like in an address are no language and no set of characters', async ({
  page,
}) => {
  // Plain objects inherit “constructor” and “toString”, so a bare lookup by such a name would find
  // a function instead of nothing.
  await page.goto('/#/pages/dict/search?language=constructor');
  await expect(searchBox(page)).toBeVisible();
  await expect(page).not.toHaveTitle(/constructor/);
  await page.goto('/#/pages/memo/detail?type=toString&key=一');
  await expect(shownPage(page).getByText('未找到')).toBeVisible();
});

test('letters are searched while an input method still holds them', async ({ page, context }) => {
  await page.goto('/#/pages/dict/huyuvue');
  await expect(rows(page).first()).toBeVisible();
  await searchBox(page).focus();
  const phone = await context.newCDPSession(page);
  // The composition is set but never committed, as with an open input method. The cursor stands at
  // 6, the length of 'non ho'.
  const held = { text: 'non ho', selectionStart: 6, selectionEnd: 6 };
  await phone.send('Input.imeSetComposition', held);
  await expect(rows(page).first().locator('.headword')).toHaveText('侬好');
});

test('Cantonese is found by what it means and how it sounds, and says why', async ({ page }) => {
  await page.goto('/#/pages/dict/yueyuvue');
  // Each line holds what is typed, the word to be found, and the text marked in its row.
  // Traditional 睡覺 marks the simplified 睡觉, and 'nei hou' without tones marks 'nei5 hou2'.
  for (const [typed, word, mark] of [
    ['睡覺', '瞓觉', '睡觉'],
    ['雨伞', '遮', '雨伞'],
    ['fan3 gaau3', '瞓觉', 'fan3 gaau3'],
    ['nei hou', '你好', 'nei5 hou2'],
  ] as const) {
    await searchBox(page).fill(typed);
    const row = rows(page).filter({ has: page.getByText(word, { exact: true }) });
    await expect(row.first().locator('mark').first()).toHaveText(mark);
  }
});

test('plain letters find a marked word before others that hold them', async ({ page }) => {
  await page.goto('/#/pages/dict/manyuvue');
  await searchBox(page).fill('san');
  await expect(rows(page).first()).toContainText('šan');
  // Rows without the marked spelling are in the list too, so the check above is about order and
  // not just about a match.
  await expect(rows(page).last()).not.toContainText('šan');
});

test('coming back shows the same place of the same list', async ({ page }) => {
  await page.goto('/#/pages/dict/zangyuvue');
  await expect(rows(page).first()).toBeVisible();
  const body = shownPage(page).locator('.page-body');
  await body.evaluate((element) => element.scrollBy(0, 1200));
  await page.waitForTimeout(300);
  // Read before the click, because Playwright scrolls a target that is out of view. The row chosen
  // below should already be visible at this place, or the comparison at the end could fail.
  const before = await body.evaluate((element) => element.scrollTop);
  await rows(page).nth(14).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/wordDetail/zangyu');
  await page.getByRole('button', { name: '返回' }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/dict/zangyuvue');
  expect(await body.evaluate((element) => element.scrollTop)).toBe(before);
});

test('a headword is as large when its address is opened as when it is tapped', async ({ page }) => {
  const headword = shownPage(page, 'pages/wordDetail/zangyu').locator('h2.headword');
  const size = () => headword.evaluate((element) => getComputedStyle(element).fontSize);
  await page.goto('/#/pages/dict/zangyuvue');
  await page.evaluate(() => document.fonts.ready);
  // The row is tapped only when the Tibetan face can draw this letter, so the first size isn't
  // taken with a substitute font.
  await expect.poll(() => page.evaluate(() => document.fonts.check('1em Tibetan', 'ང'))).toBe(true);
  await rows(page).nth(1).click();
  const tapped = await size();
  await page.reload();
  // Polled, since the reloaded page may need a moment until its font and size are settled.
  await expect.poll(size).toBe(tapped);
});

test('the Tab key leads from the search field to the script’s keyboard, Escape closes it', async ({
  page,
}) => {
  await page.goto('/#/pages/dict/nushuvue');
  await expect(rows(page).first()).toBeVisible();
  const toggle = page.getByRole('button', { name: '文字键盘' });
  await toggle.click();
  const keyboard = page.getByRole('group', { name: '文字键盘' });
  await expect(keyboard).toBeInViewport({ ratio: 1 });
  await page.keyboard.press('Tab');
  await expect(keyboard.locator(':focus')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(keyboard).toBeHidden();
  await expect(toggle).toBeFocused();
});

test('a keyboard whose table didn’t come asks for it again when the network is back', async ({
  page,
  context,
}) => {
  // The pathname is percent-encoded and has to be decoded before it can end in Chinese characters.
  // The function has a name because unroute needs the same one again.
  const table = (url: URL) => decodeURI(url.pathname).endsWith('女书单字映射.json');
  await page.route(table, (route) => route.abort());
  await page.goto('/#/pages/dict/nushuvue');
  await page.getByRole('button', { name: '文字键盘' }).click();
  await expect(shownPage(page).getByText('加载失败，请检查网络')).toBeVisible();
  await page.unroute(table);
  // Going offline and back makes the browser fire its online event. The page is not reloaded, so
  // the keyboard itself has to ask again.
  await context.setOffline(true);
  await context.setOffline(false);
  await expect(shownPage(page).getByText('加载失败，请检查网络')).toBeHidden();
  await press(page, 'ma');
  await expect(page.locator('.candidate').first()).toBeVisible();
});

test.describe('a phone that keeps the app', () => {
  // The reload without a network below needs a service worker to answer it.
  test.use({ serviceWorkers: 'allow' });

  test('Nüshu is typed on its own keyboard, also without a network', async ({ page, context }) => {
    await page.goto('/#/pages/dict/nushuvue');
    await expect(rows(page).first()).toBeVisible();
    // Runs once with and once without a network. The expected character is read from the first
    // candidate, so the test doesn't depend on which one the table puts there.
    const typeAndFind = async () => {
      await page.getByRole('button', { name: '文字键盘' }).click();
      await press(page, 'ma');
      const candidate = page.locator('.candidate').first();
      const character = (await candidate.textContent()) ?? '';
      await candidate.click();
      await expect(searchBox(page)).toHaveValue(character);
      await expect(rows(page).first().locator('.headword')).toContainText(character);
    };
    await typeAndFind();

    // Has to be awaited before the network goes, as the reload is then answered from the device
    // alone.
    await appIsKept(page);
    await context.setOffline(true);
    await page.reload();
    await expect(shownPage(page).getByText('当前无网络')).toBeVisible();
    const isFaceShown = () => page.evaluate(() => document.fonts.check('1em Nushu', '𛆁'));
    await expect.poll(isFaceShown).toBe(true);
    await typeAndFind();

    // This dictionary wasn't opened before in this test, so its words can't be shown offline and
    // the page has to say so.
    await page.goto('/#/pages/dict/mosuoyuvue');
    await expect(shownPage(page)).toContainText('请检查网络');
  });
});

/** Every study language's own dictionary; the others have no words of their own. */
const DICTIONARIES = [...PAGES.values()]
  .map(({ path }) => path)
  .filter((path) => /^\/pages\/dict\/(?!search$|daojiaoyunzhuantongyi$)/.test(path));
/**
 * Dictionaries are dealt out in turn: places 0, 4, 8 go to part 1 and places 1, 5, 9 to part 2.
 * Each part has a time limit of its own.
 */
const SHARES = 4;

for (let share = 0; share < SHARES; share++) {
  test(`every dictionary finds and opens its own words, part ${share + 1} of ${SHARES}`, async ({
    page,
  }) => {
    const faults: string[] = [];
    // An uncaught error in the page doesn't fail a test by itself, so messages are gathered over
    // the whole loop and compared at the end.
    page.on('pageerror', (error) => faults.push(error.message));
    await page.goto('/');
    for (const path of DICTIONARIES.filter((_, place) => place % SHARES === share)) {
      await page.goto(`/#${path}`);
      const parts = shownPage(page).locator('.parts button');
      // Some dictionaries open with a choice of parts and others with rows. Waiting for either one
      // matters because count() below doesn't wait. The path given as message names the dictionary
      // that failed.
      await expect(parts.or(rows(page)).first(), path).toBeVisible();
      if (await parts.count()) await parts.last().click();
      const word = rows(page).nth(1).locator('.headword');
      const text = (await word.textContent()) ?? '';
      await searchBox(page).fill(text);
      await expect(rows(page).first().locator('.headword'), path).toHaveText(text);
      await rows(page).first().click();
      await expect(shownPage(page).locator('h2.headword'), path).toBeVisible();
      await expect(shownPage(page).locator('.section').first(), path).toBeVisible();
    }
    expect(faults).toEqual([]);
  });
}
