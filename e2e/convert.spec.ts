import type { Page } from '@playwright/test';
import { expect, shownPage, test } from './fixtures';

const field = (page: Page) => shownPage(page).getByRole('textbox');
const result = (page: Page) => shownPage(page).locator('.result');
const press = (page: Page, name: string) =>
  shownPage(page).getByRole('button', { name, exact: true }).click();

async function convert(page: Page, text: string) {
  await field(page).fill(text);
  await press(page, '转换');
}

test('every panel writes a text, and the result is in view', async ({ page }) => {
  const cases: [route: string, tab: string, text: string, written: string | RegExp][] = [
    ['translate/homon_translate', '越字转喃字', 'Cảm ơn Việt Nam!', '感恩越南！'],
    ['translate/homon_translate', '喃字转越字', '感恩', 'cảm ơn'],
    ['translate/zhuang_guzhuang_translate', '拉丁壮文转古壮文', 'ranz', '𭓨'],
    ['translate/zhuang_guzhuang_translate', '古壮文转拉丁壮文', '𭓨', 'ranz'],
    ['translate/thai_hanzi_translate', '', 'ฉันดื่มน้ำ', '我喝水'],
    ['translate/english_hanzi_translate', '', 'I drink water', '我喝水'],
    ['translate/german_hanzi_translate', '', 'Ich trinke Wasser', '我喝水'],
    ['memo/xiaoerjing-converter', '', '你好，世界', /^\p{Script=Arabic}[^你好]+，/u],
    ['memo/hanyujiaming-converter', '', '天地', /^\p{Script=Hiragana}.*天/u],
    ['memo/hanyuyangwen-converter', '', '天地', /^\p{Script=Hangul}.*天/u],
  ];
  for (const [route, tab, text, written] of cases) {
    await page.goto(`/#/pages/${route}`);
    if (tab) await press(page, tab);
    await convert(page, text);
    const shown = shownPage(page, `pages/${route}`).locator('.block, .pairs').first();
    await expect(shown, route + tab).toHaveText(written);
    await expect(shown, route + tab).toBeInViewport({ ratio: 1 });
  }
});
