import { expect, shownPage, test } from './fixtures';

const SETS = [
  ['index', '一'],
  ['hannom', '水'],
  ['jiaguwen', '水'],
  ['kangxi', '水'],
  ['xixiawen', '水'],
  ['shuishu', '水'],
] as const;

test('every set of characters is searched, and opens a card', async ({ page }) => {
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(error.message));
  await page.goto('/');
  for (const [route, character] of SETS) {
    await page.goto(`/#/pages/memo/${route}`);
    const cards = shownPage(page).locator('.card');
    await expect(cards.nth(5), route).toBeVisible();
    await shownPage(page).getByRole('searchbox').fill(character);
    await expect.poll(() => cards.count(), route).toBeLessThan(200);
    const glyph = (await cards.first().locator('.glyph').textContent()) ?? '';
    await cards.first().click();
    await expect(shownPage(page).locator('h2.headword'), route).toHaveText(glyph);
    await expect(shownPage(page).locator('.section').first(), route).toBeVisible();
    await page.getByRole('button', { name: '返回' }).click();
    await expect(shownPage(page).getByRole('searchbox'), route).toHaveValue(character);
  }
  expect(faults).toEqual([]);
});
