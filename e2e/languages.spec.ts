/*
 * Changes the study language in a real browser and checks what has to follow: the home card, the
 * picture in the tab bar, the direction of the script, and the choice kept on the server. `study`
 * is the step the tests share; it returns only when the home card carries the new code, so what
 * follows can read the card at once. The first test allows service workers because it ends with a
 * start without a network. The last one lets the server fall silent between two choices and
 * compares phone and server afterwards.
 */
import type { Page } from '@playwright/test';
import { signInMember } from './device';
import { appIsKept, expect, shownPage, test } from './fixtures';

const frontCard = (page: Page) => page.locator('.ios-card-active');
const headword = (page: Page) => frontCard(page).locator('.ios-word-character');

async function study(page: Page, code: string) {
  await page.getByRole('navigation').getByRole('link', { name: '语言' }).click();
  await shownPage(page, 'pages/index/language').locator(`[data-code=${code}]`).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
  // The route alone is not enough: the card has to carry the new code before a test reads its word
  // or style.
  await expect(frontCard(page)).toHaveAttribute('data-language', code);
}

test.describe('a phone that keeps the app', () => {
  test.use({ serviceWorkers: 'allow' });

  test('the home tab follows the study language, also without a network', async ({
    page,
    context,
  }) => {
    await page.goto('/');
    // With nothing chosen yet the card is in Nushu. The anchors demand Nushu signs from end to
    // end, while the patterns below are content with one matching letter.
    await expect(headword(page)).toHaveText(/^\p{Script=Nushu}+$/u);

    // The picture has a field of its own because its name can differ from the code, as `mengguwen`
    // does for `mongolian`. Keep `yueyu` last: the check after the reload expects Han characters.
    const languages = [
      { code: 'zangyu', script: /\p{Script=Tibetan}/u, picture: 'zangyu' },
      { code: 'mongolian', script: /\p{Script=Mongolian}/u, picture: 'mengguwen', vertical: true },
      { code: 'weiwueryu', script: /\p{Script=Arabic}/u, picture: 'weiwuer', rightToLeft: true },
      { code: 'yueyu', script: /\p{Script=Han}/u, picture: 'yueyu' },
    ];
    for (const { code, script, picture, vertical, rightToLeft } of languages) {
      await study(page, code);
      await expect(headword(page)).toHaveText(script);
      await expect(
        page.getByRole('link', { name: '语言' }).getByRole('presentation'),
      ).toHaveAttribute('src', `/static/images/${picture}.png`);
      const style = await headword(page).evaluate((element) => {
        const { writingMode, direction } = getComputedStyle(element);
        return { writingMode, direction };
      });
      // The prefix accepts both `vertical-lr` and `vertical-rl`, and `Boolean` turns the field
      // that most rows leave out into false.
      expect(style.writingMode.startsWith('vertical')).toBe(Boolean(vertical));
      expect(style.direction).toBe(rightToLeft ? 'rtl' : 'ltr');
    }

    // Today's cards are still there when the app starts again without a network.
    await appIsKept(page);
    // This has to come after `appIsKept`, or the reload would find nothing to start from.
    await context.setOffline(true);
    await page.reload();
    await expect(headword(page)).toHaveText(/\p{Script=Han}/u);
  });
});

test('a card opens its word, and the language tab finds a language by name', async ({ page }) => {
  await page.goto('/');
  const word = (await headword(page).textContent()) ?? '';
  await frontCard(page).click();
  await expect(shownPage(page, 'pages/wordDetail/nushu').locator('.headword')).toHaveText(word);
  await page.goBack();
  await expect(headword(page)).toHaveText(word);

  await page.getByRole('navigation').getByRole('link', { name: '语言' }).click();
  await page.getByRole('searchbox').fill('藏');
  await expect(page.locator('[data-code=zangyu]')).toBeVisible();
  await expect(page.locator('[data-code=nushu]')).toHaveCount(0);
});

test('a language can be chosen while the server is silent, which hears of it later', async ({
  openPhone,
  server,
}) => {
  const { stored, device } = await signInMember(server);
  // Server and phone both begin with `yueyu`, so a `zangyu` on the server at the end can only come
  // from the choice made during the silence.
  await device.user('saveLanguagePreference', { language: 'yueyu' });
  const page = await openPhone({ ...stored, currentLanguage: 'yueyu' });
  await page.goto('/');
  await expect(frontCard(page)).toHaveAttribute('data-language', 'yueyu');
  // The handler neither answers nor aborts, so calls hang, unlike a lost network where they fail
  // at once.
  await page.route('**/api/**', () => {});
  await study(page, 'zangyu');
  await page.goto('/#/pages/login/loginLoading');
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');

  await page.unroute('**/api/**');
  await page.reload();
  await page.goto('/#/pages/mine/mine');
  const chosen = async () => (await device.user('getLanguagePreference')).data.languagePreference;
  // The server is asked directly, and repeatedly, since the app reports the choice in its own
  // time. The card is checked afterwards to show that the older `yueyu` did not win.
  await expect.poll(chosen).toBe('zangyu');
  await page.getByRole('navigation').getByRole('link', { name: '首页' }).click();
  await expect(frontCard(page)).toHaveAttribute('data-language', 'zangyu');
});
