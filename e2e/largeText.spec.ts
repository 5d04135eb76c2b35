/*
 * Checks with doubled system text, in four interface languages, that the tabs stay wholly on the
 * screen and that word, reading and meaning stand below each other without overlapping.
 */
import { expect, shownPage, test } from './fixtures';

test('text of twice the size keeps the tabs on the screen and the home card in order', async ({
  page,
}) => {
  const client = await page.context().newCDPSession(page);
  await client.send('Emulation.setEmulatedOSTextScale', { scale: 2 });
  await page.goto('/');
  for (const language of ['zh-CN', 'en', 'ru', 'ta']) {
    await page.evaluate((code) => {
      // The value is stored as JSON, quotes included, and takes effect with the reload below.
      localStorage.setItem('app_language', JSON.stringify(code));
    }, language);
    await page.reload();
    await expect(page.locator('html')).toHaveAttribute('lang', language);
    const card = shownPage(page).locator('.ios-card-active');
    await expect(card).toBeVisible();
    await expect(card.locator('.ios-word-pinyin')).toHaveCSS('font-size', '36px');

    for (const tab of await page.locator('.tab').all())
      await expect(tab).toBeInViewport({ ratio: 1 });

    const parts = ['.ios-word-character', '.ios-word-pinyin', '.ios-word-meaning'];
    const boxes = await Promise.all(parts.map((part) => card.locator(part).boundingBox()));
    // `boundingBox` gives null for an invisible part, which would make the comparisons below
    // throw.
    const [word, reading, meaning] = boxes.map((box) => box!);
    expect(word!.height, language).toBeGreaterThan(40);
    // A word at 100 with a height of 60 ends at 160, so the reading may start at 160 but not at
    // 159.
    expect(word!.y + word!.height, language).toBeLessThanOrEqual(reading!.y);
    expect(reading!.y + reading!.height, language).toBeLessThanOrEqual(meaning!.y);
  }
});
