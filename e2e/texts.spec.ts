import { APP_LANGUAGES } from '../src/i18n/languages';
import { cutTexts } from './cutTexts';
import { expect, shownPage, test } from './fixtures';

const SCREENS = [
  'pages/index/index',
  'pages/level/list',
  'pages/index/language',
  'pages/mine/mine',
  'pages/mine/settings',
];

test.use({ viewport: { width: 360, height: 740 }, serviceWorkers: 'block' });

const SHARE = 9;

for (let first = 0; first < APP_LANGUAGES.length; first += SHARE) {
  const languages = APP_LANGUAGES.slice(first, first + SHARE).map(({ code }) => code);

  test(`every text has its place on a narrow phone: ${languages.join(' ')}`, async ({ page }) => {
    await page.goto('/');
    const faults: string[] = [];
    for (const language of languages) {
      await page.evaluate((code) => {
        localStorage.setItem('app_language', JSON.stringify(code));
      }, language);
      await page.reload();
      await expect(page.locator('html')).toHaveAttribute('lang', language);
      for (const route of SCREENS) {
        await page.goto(`/#/${route}`);
        await expect(shownPage(page, route)).toBeVisible();
        await page.evaluate(() => document.fonts.ready);
        for (const fault of await cutTexts(page)) faults.push(`${language} ${route}: ${fault}`);
      }
    }
    expect(faults).toEqual([]);
  });
}
