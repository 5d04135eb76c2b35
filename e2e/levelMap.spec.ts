/*
 * Follows the course map from a guest's request to sign in, through opening and turning units, to
 * progress and courses that change while the app runs. The signed-in tests start from progress
 * saved on the server: one whole unit and the first level of the next. From that the map has to
 * work out for itself which unit to show. Later answers are replaced or aborted at the context,
 * and the map is then left and reopened, retried, or told of a new language.
 */
import type { Page } from '@playwright/test';
import { signInMember } from './device';
import { expect, shownPage, test } from './fixtures';

const MAP = 'pages/level/list';
/**
 * Slots marked `inert` take no input. Leaving them out makes these locators follow whichever unit
 * the map has turned to.
 */
const units = (page: Page) => shownPage(page, MAP).locator('.slot:not([inert])');
const levels = (page: Page) => units(page).locator('.level');

/**
 * Unit 2, for instance, gives `nushu:node2-1-1` to `nushu:node2-1-7`, the form in which progress
 * is saved.
 */
const unitOf = (number: number) =>
  [1, 2, 3, 4, 5, 6, 7].map((level) => `nushu:node${number}-1-${level}`);

test('a guest is asked to sign in', async ({ page }) => {
  await page.goto(`/#/${MAP}`);
  await expect(page.getByText('登录后查看课程')).toBeVisible();
  await shownPage(page).getByRole('button', { name: '去登录' }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/login/redirect');
});

test.describe('signed in', () => {
  test.use({
    /** A unit and one level of the next are passed. */
    stored: async ({ server }, use) => {
      const { stored, device } = await signInMember(server);
      // Eight levels are passed, so unit 2 is the one in progress, and the units behind it are
      // still locked.
      const passed = [...unitOf(1), 'nushu:node2-1-1'];
      await device.call('saveLevelProgress', { progressData: { nushu: passed } });
      await use({ ...stored, currentLanguage: 'nushu' });
    },
  });

  test('the map opens at the next level, turns by key and button, and leads back from a locked level', async ({
    page,
  }) => {
    await page.goto(`/#/${MAP}`);
    await expect(units(page).getByRole('heading')).toHaveText('单元 2');
    // One of seven levels is 14.3 percent, shown as the whole number 14.
    await expect(units(page).getByRole('progressbar')).toHaveJSProperty('value', 14);
    await expect(levels(page).nth(0)).toHaveAccessibleName('卡片记忆 1 已完成');
    await expect(levels(page).nth(1)).toHaveAttribute('aria-current', 'step');

    await page.getByRole('button', { name: '下一个' }).click();
    await page.keyboard.press('ArrowRight');
    // One click and two key presses lead from unit 2 to unit 5.
    await page.keyboard.press('ArrowRight');
    await expect(units(page).getByRole('heading')).toHaveText('单元 5');
    await expect(units(page).getByRole('button', { name: '请先完成上一单元' })).toBeVisible();
    await levels(page).first().click();
    await page.getByRole('button', { name: '返回关卡' }).click();
    // The way back leads to the unit in progress, not to unit 5, where the map was left.
    await expect(units(page).getByRole('heading')).toHaveText('单元 2');
  });

  test('levels passed elsewhere show when the map comes back, and it moves on by itself', async ({
    page,
    context,
  }) => {
    await page.goto(`/#/${MAP}`);
    await expect(units(page).getByRole('heading')).toHaveText('单元 2');
    const data = { nushu: [...unitOf(1), ...unitOf(2)] };
    // This answer plays the part of progress made on another phone: both units are complete, so
    // the map should move on to unit 3.
    await context.route(/\/api\/call\/getUserLevelProgress/, (route) =>
      route.fulfill({ json: { result: { code: 0, data } } }),
    );
    const bar = page.getByRole('navigation');
    // Leaving and returning by the tabs does not reload the app, so the map itself has to ask for
    // progress again when it is shown.
    await bar.getByRole('link', { name: '首页' }).click();
    await bar.getByRole('link', { name: '关卡' }).click();
    await expect(units(page).getByRole('heading')).toHaveText('单元 3');
  });

  test('a course that did not come is asked for again, and another language brings its own', async ({
    page,
    context,
  }) => {
    const calls = /\/api\/call\/vocabService/;
    await context.route(calls, (route) => route.abort());
    await page.goto(`/#/${MAP}`);
    await expect(page.getByText('网络请求错误')).toBeVisible();
    await context.unroute(calls);
    await page.getByRole('button', { name: '重试' }).click();
    await expect(units(page).getByRole('heading')).toHaveText('单元 2');

    const study = (code: string) =>
      page.evaluate((language) => {
        localStorage.setItem('currentLanguage', JSON.stringify(language));
        // Browsers send a `storage` event only to other documents, never to the one that wrote the
        // value, so the test has to send it here.
        dispatchEvent(new StorageEvent('storage', { key: 'currentLanguage' }));
      }, code);
    await study('yiyu');
    await expect(units(page).getByRole('heading')).toHaveText('单元 1');
    // The range covers the Yi syllables. Unit 1 is right for this language, because the saved
    // progress holds only Nushu levels.
    await expect(units(page).locator('.words')).toContainText(/[ꀀ-ꒌ]/);
    await study('yueyu');
    await expect(page.getByText('该语言的课程正在开发中')).toBeVisible();
  });
});
