/*
 * Puts texts through the converters and translators and looks at the results, the kept state and
 * the keyboards. Small helpers find the field, the result and the buttons on the page that is
 * shown at that moment, so they go on working after a change of page. Routes make tables fail or
 * wait and stand in for translations that the test server doesn't offer. Before a reload, a test
 * polls the state in the history, because typed text is saved with a delay.
 */
import type { Page, Route } from '@playwright/test';
import { expect, shownPage, test } from './fixtures';

const field = (page: Page) => shownPage(page).getByRole('textbox');
const result = (page: Page) => shownPage(page).locator('.result');
const press = (page: Page, name: string) =>
  shownPage(page).getByRole('button', { name, exact: true }).click();

/** The state that the app has kept of the page; typed text gets there a moment later. */
const kept = (page: Page) => page.evaluate(() => JSON.stringify(history.state.stack.at(-1).saved));

async function convert(page: Page, text: string) {
  await field(page).fill(text);
  await press(page, '转换');
}

test('every panel writes a text, and the result is in view', async ({ page }) => {
  // An empty tab means that the panel has none to choose. A string must equal the whole result,
  // while a pattern describes its script: 女书 has to become exactly two characters of the Nüshu
  // block. The u flag makes such a character count as one, though it takes two code units.
  const cases: [route: string, tab: string, text: string, written: string | RegExp][] = [
    ['translate/index', '', '女书', /^[\u{1B170}-\u{1B2FF}]{2}$/u],
    ['translate/homon_translate', '越字转喃字', 'Cảm ơn Việt Nam!', '感恩越南！'],
    ['translate/homon_translate', '喃字转越字', '感恩', 'cảm ơn'],
    ['translate/zhuang_guzhuang_translate', '拉丁壮文转古壮文', 'ranz', '𭓨'],
    ['translate/zhuang_guzhuang_translate', '古壮文转拉丁壮文', '𭓨', 'ranz'],
    ['translate/thai_hanzi_translate', '', 'ฉันดื่มน้ำ', '我喝水'],
    ['translate/english_hanzi_translate', '', 'I drink water', '我喝水'],
    ['translate/german_hanzi_translate', '', 'Ich trinke Wasser', '我喝水'],
    ['memo/xiaoerjing-converter', '', '你好，世界', /^\p{Script=Arabic}[^你好]+،/u],
    ['memo/hanyujiaming-converter', '', '天地', /^\p{Script=Hiragana}.*天/u],
    ['memo/hanyuyangwen-converter', '', '天地', /^\p{Script=Hangul}.*天/u],
  ];
  for (const [route, tab, text, written] of cases) {
    await page.goto(`/#/pages/${route}`);
    if (tab) await press(page, tab);
    await convert(page, text);
    // Naming the route waits for the new page, so the result of the case before can't be taken for
    // this one. Panels show their result as a list or as pairs.
    const shown = shownPage(page, `pages/${route}`).locator('li, .pairs').first();
    await expect(shown, route + tab).toHaveText(written);
    await expect(shown, route + tab).toBeInViewport({ ratio: 1 });
  }
});

test('a conversion that fails says so, keeps the result and loads what was missing', async ({
  page,
}) => {
  // Loads the app first, so that the failure hits the table of the converter that opens next.
  await page.goto('/');
  await page.route('**/api/call/vocabService', (route) => route.abort());
  await page.goto('/#/pages/translate/english_hanzi_translate?text=water');
  await expect(page.getByText('加载映射失败: 网络请求错误')).toBeVisible();
  await expect(field(page)).toHaveValue('water');
  await page.unroute('**/api/call/vocabService');
  // The failed load mustn't be final: this tap has to fetch the table again.
  await press(page, '转换');
  await expect(result(page)).toContainText('水');
  // A reload before the text is saved would lose it.
  await expect.poll(() => kept(page)).toContain('water');
  await page.reload();
  await expect(result(page)).toContainText('水');

  await page.goto('/#/pages/translate/homon_translate');
  await press(page, '汉字转喃字');
  const answer = { code: 0, data: { translation: ['Việt Nam'] } };
  // Answers in the server's place for one conversion. After the route is removed the next one
  // fails, and the result 越南 must stay.
  await page.route('**/api/call/translate', (route) => route.fulfill({ json: { result: answer } }));
  await convert(page, '越南');
  await expect(result(page)).toContainText('越南');
  await page.unroute('**/api/call/translate');
  await convert(page, '你好');
  await expect(page.getByText('本站未开通翻译服务')).toBeVisible();
  await expect(result(page)).toContainText('越南');
});

test('a table loads without holding up the user, and a tap waits for it', async ({ page }) => {
  const mask = shownPage(page).locator('.mask');
  const files: Route[] = [];
  await page.goto('/');
  // Keeps each request without answering it, so the table stays under way until the test lets it
  // go. void drops the number that push returns.
  await page.route('**/*hanyukana.json', (route) => void files.push(route));
  await page.goto('/#/pages/memo/hanyujiaming-converter?text=天');
  await expect.poll(() => files.length).toBe(1);
  await expect(mask).toBeHidden();
  await field(page).fill('天地');
  // The choice is made while the table is still loading, and must count when the result is
  // written.
  await press(page, '片假名');
  await press(page, '转换');
  await expect(mask).toBeVisible();
  await files[0]?.continue();
  await expect(result(page).locator('.pairs')).toHaveText(/^\p{Script=Katakana}.*天.*地/u);
  await expect(mask).toBeHidden();
  // The tap waited for the load already under way and didn't ask for the file again.
  expect(files).toHaveLength(1);
});

test('the translator offers what the server translates, and keeps no older result', async ({
  page,
}) => {
  const languages = shownPage(page).getByRole('group').first().getByRole('button');
  await page.goto('/#/pages/translate/index');
  await convert(page, '女书');
  await expect(languages).toHaveText(['中文']);

  const answer = { code: 0, data: ['en', 'th'] };
  // Only the list of languages is made up: en and th appear as 英文 and 泰语 after 中文. Translation
  // itself stays off, so the attempt below fails.
  await page.route('**/api/call/translatedLanguages', (route) =>
    route.fulfill({ json: { result: answer } }),
  );
  await page.reload();
  await expect(languages).toHaveText(['中文', '英文', '泰语']);
  await convert(page, '女书');
  await expect(result(page)).toBeVisible();
  await press(page, '英文');
  await convert(page, 'women');
  await expect(page.getByText('本站未开通翻译服务')).toBeVisible();
  // Unlike the converter above, which keeps its result, this page must not leave 女书's result under
  // the new text.
  await expect(result(page)).toBeHidden();
});

test('words show all their characters, and each tab keeps its text', async ({ page }) => {
  await page.goto('/#/pages/translate/zhuang_guzhuang_translate');
  await convert(page, 'daiq');
  await press(page, '多字');
  await expect(result(page)).toContainText('帒𡛕太');
  await press(page, '双文');
  await expect(result(page)).toContainText('daiq(帒𡛕太)');
  await press(page, '古壮文转拉丁壮文');
  await expect(field(page)).toHaveValue('');
  await convert(page, '𭓨');
  await expect(result(page).locator('li')).toHaveText('ranz');
  await press(page, '拉丁壮文转古壮文');
  await expect(field(page)).toHaveValue('daiq');
  await expect(result(page)).toBeVisible();
  // The pattern needs both the chosen tab and, after it, the text. Only then is the reload sure to
  // find them.
  await expect.poll(() => kept(page)).toMatch(/"activeTab":"latin2guzhuang".*daiq/);
  await page.reload();
  await expect(field(page)).toHaveValue('daiq');
  await press(page, '清空');
  await expect(field(page)).toHaveValue('');
});

test('the keyboards of the scripts type into the text', async ({ page }) => {
  // The key q serves below as the sign that a keyboard is open.
  const key = (name: string) => page.locator('.key').getByText(name, { exact: true });
  await page.goto('/#/pages/translate/homon_translate');
  await press(page, '喃字转越字');
  await field(page).click();
  await expect(key('q')).toBeVisible();
  // A second tap on the same field closes the keyboard.
  await field(page).click();
  await expect(key('q')).toBeHidden();

  await page.goto('/#/pages/translate/zhuang_guzhuang_translate');
  await press(page, '古壮文转拉丁壮文');
  await press(page, '使用古壮字键盘输入');
  const typeWord = async () => {
    for (const letter of 'ranz') await key(letter).click();
    await page.locator('.candidates button').first().click();
    // The letters must have given way to one single character. Without the u flag, a character
    // outside the basic plane would count as two and fail.
    await expect(field(page)).toHaveValue(/^.$/u);
  };
  await typeWord();
  await page.locator('.keyboard').getByRole('button', { name: '清空' }).click();
  // Clearing by the keyboard asks first.
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
  await expect(field(page)).toHaveValue('');
  await typeWord();
  await press(page, '转换');
  await expect(key('q')).toBeHidden();
  await expect(result(page)).toContainText('ranz');
});

test('a long text is written and copied to its end', async ({ page, context }) => {
  // Reading the clipboard in the page needs this permission.
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.goto('/#/pages/translate/homon_translate');
  await convert(page, `${'Cảm ơn Việt Nam, xin chào bác sĩ. '.repeat(3000)}nước`);
  await expect(result(page).locator('li').first()).toBeInViewport();
  await press(page, '复制');
  await expect(page.getByText('复制成功')).toBeVisible();
  const copied = await page.evaluate(() => navigator.clipboard.readText());
  // Each sentence becomes 感恩越南、吀嘲博士。 with 10 characters, and nước adds 渃, so 3000 sentences give
  // 30001. The last nine show that the end wasn't cut off.
  expect([copied.length, copied.slice(-9)]).toEqual([3000 * 10 + 1, '越南、吀嘲博士。渃']);
});
