/*
 * Opens a run of screens in every interface language at phone width and gathers each text that
 * cutTexts reports, so that one run names all the places at fault. A second test opens long
 * headwords on a still smaller screen and measures their boxes for breaks inside a syllable. Both
 * wait for the fonts before measuring, since a fallback font has other widths.
 */
import { APP_LANGUAGES } from '../src/i18n/languages';
import { cutTexts } from './cutTexts';
import { expect, shownPage, test } from './fixtures';

const SCREENS = [
  'pages/index/index',
  'pages/level/list',
  'pages/index/language',
  'pages/mine/mine',
  'pages/mine/settings',
  'pages/login/redirect',
];

test.use({ viewport: { width: 360, height: 740 } });

const SHARE = 9;

// Each round registers one test for up to nine languages. With 20 languages the rounds would take
// 0–8, 9–17 and 18–19, as slice stops at the end of the list.
for (let first = 0; first < APP_LANGUAGES.length; first += SHARE) {
  const languages = APP_LANGUAGES.slice(first, first + SHARE).map(({ code }) => code);

  test(`every text has its place on a narrow phone: ${languages.join(' ')}`, async ({ page }) => {
    await page.goto('/');
    const faults: string[] = [];
    for (const language of languages) {
      await page.evaluate((code) => {
        localStorage.setItem('app_language', JSON.stringify(code));
      }, language);
      // The addresses below differ only after the hash and load no new document, so the language
      // has to take hold here.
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

const LONG_WORDS = {
  dulong: 'nɑ̆m⁵³mɯ³¹ɟɑŋ⁵⁵ɑŋ³¹dzɑ⁵⁵',
  zhuang: 'roeggyaeujmeuz',
  chaoxianyu: '안녕히 계십시오',
  mongolianWordDetail: 'ᠴᠠᠬᠢᠮ ᠲᠣᠭᠠᠴᠠᠭᠠᠯᠠᠭᠤᠷ',
};

test('a long word breaks at its seams, and fits the smallest phone', async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 568 });
  for (const [screen, word] of Object.entries(LONG_WORDS)) {
    const data = encodeURIComponent(JSON.stringify({ word, meaning: '词' }));
    await page.goto(`/#/pages/wordDetail/${screen}?data=${data}`);
    const headword = shownPage(page).locator('h2.headword');
    await expect(headword).toHaveText(word);
    await page.evaluate(() => document.fonts.ready);
    await expect(shownPage(page).locator('.section').first()).toBeInViewport();
    expect(await cutTexts(page)).toEqual([]);
    const syllables = await headword.evaluate((element) =>
      [...element.childNodes].flatMap((part) => {
        // A part laid out in one piece gives one distinct corner, a broken one gives several.
        // Parts with a space may wrap and don't count. The 1 in Math.max covers a word that leaves
        // nothing to count.
        const range = document.createRange();
        range.selectNodeContents(part);
        const lines = new Set([...range.getClientRects()].map(({ top, left }) => `${top} ${left}`));
        return part.textContent?.includes(' ') ? [] : lines.size;
      }),
    );
    expect(Math.max(1, ...syllables), word).toBe(1);
  }
});
