/*
 * Types on the on-screen keyboards of several scripts and checks what arrives on the sheet, the
 * clipboard and in the saved picture. The study language is chosen through stored state before the
 * keyboard opens, since it decides which keys appear. Plain clicks serve for ordinary typing;
 * overlapping fingers are sent as raw touch events through the browser's debugging protocol,
 * because a click or tap lifts before the next one begins. The last tests turn the phone on its
 * side and look for keys that fall outside the screen.
 */
import type { Page } from '@playwright/test';
import { readFile } from 'node:fs/promises';
import { expect, shownPage, test } from './fixtures';

test('a text is written in several scripts, copied and saved as a picture', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  const sheet = shownPage(page).locator('.sheet');
  const press = async (...keys: string[]) => {
    for (const key of keys) {
      await shownPage(page).locator('.key').getByText(key, { exact: true }).first().click();
    }
  };
  const openFor = async (language: string) => {
    await page.goto('/');
    // The value is stored as JSON, hence the quotes inside the string. The step to the keyboard's
    // address changes only the hash, so the reload is what makes the app start with this language.
    await page.evaluate((code) => localStorage.setItem('currentLanguage', code), `"${language}"`);
    await page.goto('/#/pages/enter/index');
    await page.reload();
    await sheet.click();
  };

  await openFor('nushu');
  await press('m', 'a');
  const candidate = page.locator('.candidate').first();
  // Read before the click, since choosing a candidate may clear the row it stands in.
  const character = (await candidate.textContent()) ?? '';
  await candidate.click();
  await expect(sheet).toContainText(character);
  // Nüshu characters take two UTF-16 units each; one press must remove the whole character, so
  // that the hint of the empty sheet returns.
  await shownPage(page).getByRole('button', { name: '删除' }).click();
  await expect(sheet).toContainText('点击此处输入女书');

  await openFor('dailu');
  await shownPage(page).getByRole('button', { name: '大写' }).click();
  await press('ᦨ', 'ᦩ');
  await expect(sheet).toContainText('ᦨᦩ');

  await openFor('mongolian');
  await press('ᠮ', 'ᠣ', 'ᠩ');
  await shownPage(page).getByRole('button', { name: '换行' }).click();
  await press('ᠭ');
  await shownPage(page).getByRole('button', { name: '复制' }).click();
  // Writing to the clipboard finishes some time after the click, so it is read until the text is
  // there. The line break has to survive between the letters.
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe('ᠮᠣᠩ\nᠭ');

  // The download may begin during the click, so the listener comes first.
  const saving = page.waitForEvent('download');
  await shownPage(page).getByRole('button', { name: '保存图片' }).click();
  const picture = await readFile(await (await saving).path());
  // Width and height stand at the beginning of the file.
  expect([picture.readUInt32BE(16), picture.readUInt32BE(20)]).toEqual([700, 1244]);
  await expect(page.getByText('已保存到相册')).toBeVisible();

  // A null blob is how a canvas reports that it couldn't make a picture. The app has to say so
  // instead of saving nothing in silence. This comes last because the change stays until the page
  // is loaded anew.
  await page.evaluate(() => {
    HTMLCanvasElement.prototype.toBlob = (take) => take(null);
  });
  await shownPage(page).getByRole('button', { name: '保存图片' }).click();
  await expect(page.getByText('导出失败')).toBeVisible();
});

/** Presses keys with two thumbs: each comes down before the one before has left its key. */
async function typeWithTwoThumbs(page: Page, keys: readonly string[]) {
  const client = await page.context().newCDPSession(page);
  const places = [];
  // All places are measured before the first touch, so that no lookup slows the typing. The keys
  // must be visible by then, as a hidden one has no box, and must not move while typing.
  for (const key of keys) {
    const found = shownPage(page).locator('.key').getByText(key, { exact: true }).first();
    const { x, y, width, height } = (await found.boundingBox())!;
    places.push({ x: x + width / 2, y: y + height / 2 });
  }
  const touch = (type: 'touchStart' | 'touchEnd', touchPoints: object[]) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints as never });
  let last: object[] = [];
  for (const [place, point] of places.entries()) {
    // Two ids take turns. For the keys n, i, y the order is: n down as 0, i down as 1, n up, y
    // down as 0, i up, y up. An id is used again only after its finger has left.
    const finger = { ...point, id: place % 2 };
    await touch('touchStart', [...last, finger]);
    // Lifts only the older of the fingers that are down.
    if (last.length > 0) await touch('touchEnd', last);
    last = [finger];
  }
  await touch('touchEnd', last);
}

// Spreading a string gives one key for each code point, in the order of typing.
for (const [language, keys] of [
  ['dailu', [...'ᧃᦎᦏᦉᦡᦚᦄᦠ']],
  ['zhuang', [...'gouraemx']],
  ['manchu', [...'niyalma']],
] as const) {
  test.describe(`the keyboard of ${language}`, () => {
    test.use({ stored: { privacyAgreed: true, currentLanguage: language } });

    test('loses no letter of two quick thumbs', async ({ page }) => {
      await page.goto('/#/pages/enter/index');
      await shownPage(page).locator('.sheet').click();
      await expect(shownPage(page).locator('.key').first()).toBeVisible();
      await typeWithTwoThumbs(page, keys);
      // Dai Lue letters go straight to the sheet; the other two collect them in a separate field
      // first.
      const written = shownPage(page).locator(language === 'dailu' ? '.sheet' : '.typed');
      await expect(written).toContainText(keys.join(''));
    });
  });
}

test.describe('the Dongba keyboard in Hebrew', () => {
  test.use({ stored: { privacyAgreed: true, currentLanguage: 'naxi', app_language: 'he' } });

  test('opens with the blank key, and its hint ends where a reader expects it', async ({
    page,
  }) => {
    // Without this file the keyboard has no characters to offer and shows its hint. The hint is in
    // Hebrew and must run from right to left, or its full stop would land at the wrong end.
    await page.route('**/dongbawenshurufa.json', (route) => route.fulfill({ status: 404 }));
    await page.goto('/#/pages/enter/index');
    const sheet = shownPage(page).locator('.sheet');
    // The key is sent to the focused sheet, so it opens and closes without a touch.
    await sheet.press('Space');
    const hint = shownPage(page).getByText('הם יתווספו בקרוב.');
    await expect(hint).toHaveCSS('direction', 'rtl');
    await sheet.press('Space');
    await expect(hint).toBeHidden();
  });
});

test.describe('the Mongolian keyboard', () => {
  test.use({ stored: { privacyAgreed: true, currentLanguage: 'mongolian' } });

  test('types once for a tap that changes its keys, and closes under a second thumb', async ({
    page,
  }) => {
    await page.goto('/#/pages/enter/index');
    const sheet = shownPage(page).locator('.sheet');
    await sheet.tap();
    // The text of the untouched sheet is the measure: a single stray character would make it
    // differ.
    const empty = (await sheet.textContent()) ?? '';
    // Each tap swaps the keys under the finger. The click that a browser sends after a touch could
    // then fall on the new key in that place and type it.
    for (const key of ['.digits', '.letters', '.digits', '.letters']) {
      await page.locator(`.key${key}`).tap();
    }
    // A stray letter might arrive late, and the comparison would already have passed without this
    // pause.
    await page.waitForTimeout(100);
    await expect(sheet).toHaveText(empty);

    const client = await page.context().newCDPSession(page);
    const points = [];
    // The first finger rests on a key that types, the second on the one that closes the keyboard.
    for (const key of [page.locator('.key:not(.quiet)').first(), page.locator('.key.confirm')]) {
      const { x, y, width, height } = (await key.boundingBox())!;
      points.push({ x: x + width / 2, y: y + height / 2, id: points.length });
    }
    const touch = (type: 'touchStart' | 'touchEnd', touchPoints: object[]) =>
      client.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints as never });
    // The second finger goes down and up while the first is still held. The keyboard has to close
    // nevertheless, and stay closed when the first finger leaves its key.
    await touch('touchStart', points.slice(0, 1));
    await touch('touchStart', points);
    await touch('touchEnd', points.slice(1));
    await touch('touchEnd', points.slice(0, 1));
    await expect(page.locator('.key.confirm')).toBeHidden();
  });
});

for (const language of ['yiwen', 'dailu', 'xixiawen']) {
  test.describe(`the keyboard of ${language} on a phone that lies on its side`, () => {
    test.use({
      stored: { privacyAgreed: true, currentLanguage: language },
      viewport: { width: 640, height: 360 },
    });

    test('shows all its keys', async ({ page }) => {
      await page.goto('/#/pages/enter/index');
      await shownPage(page).locator('.sheet').click();
      for (const key of [page.locator('.key').first(), page.locator('.key.confirm')]) {
        // A ratio of 1 asks for the whole key; by default, a sliver inside the screen would do.
        await expect(key).toBeInViewport({ ratio: 1 });
      }
      await expect(page.locator('.strip')).toBeHidden();
    });
  });
}
