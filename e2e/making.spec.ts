/*
 * Composes characters from a structure sign and its components, first as a guest, who gets advice
 * on the input but has to sign in to go further, then as a member. The member's test is one long
 * path: a result is drawn, listed, opened again from the list, and at last saved from the preview
 * as a picture.
 */
import { signInMember } from './device';
import { expect, shownPage, test } from './fixtures';

const WORKSHOP = '/#/pages/zaozi/index';

test('a guest is told what a description lacks, and asked to sign in', async ({ page }) => {
  await page.goto(WORKSHOP);
  const screen = shownPage(page);
  await screen.getByRole('button', { name: '⿰' }).click();
  // Nothing clicks into the text field first, so the structure button has to leave the keyboard's
  // input there.
  await page.keyboard.type('木');
  await expect(screen).toContainText('⚠ ⿰ 结构需要 2 个组件，当前 1 个组件');
  // Three components have been typed by now, yet the advice must stay at 2/2.
  await page.keyboard.type('木木');
  await expect(screen).toContainText('✓ ⿰ 结构：2/2 个组件，总计 2/2 个字符，输入正确');
  await page.keyboard.press('Enter');
  await expect(page.getByText('请先登录后再使用造字功能')).toBeVisible();
});

test.describe('signed in', () => {
  test.use({
    stored: async ({ server }, use) => use((await signInMember(server)).stored),
  });

  test('a character is composed, kept, and saved as a picture', async ({ page }) => {
    await page.goto(WORKSHOP);
    const screen = shownPage(page);
    const compose = async (text: string) => {
      await screen.getByRole('textbox').fill(text);
      await screen.getByRole('button', { name: '生成' }).click();
    };
    await compose('【⿰氵⿺辶多】');
    // One path is expected for each component: 氵, 辶 and 多. The brackets around the description do
    // not count, and the list names it without them.
    await expect(screen.locator('.result path')).toHaveCount(3);
    await expect(screen.getByRole('listitem')).toHaveCount(1);

    await compose('⿱木𪚥');
    await expect(screen).toContainText('缺少部件：𪚥');
    // A description with a missing component is reported, but must not join the list.
    await expect(screen.getByRole('listitem')).toHaveCount(1);

    // In a window this low, choosing an entry has to bring the whole result into view.
    await page.setViewportSize({ width: 390, height: 400 });
    await screen.getByRole('button', { name: '⿰氵⿺辶多' }).first().click();
    await expect(screen.locator('.result .glyph')).toBeInViewport({ ratio: 1 });

    await screen.getByRole('button', { name: '预览' }).click();
    const preview = shownPage(page, 'pages/zaozi/preview');
    await preview.getByRole('button', { name: '⿰氵⿺辶多' }).click();
    await preview.getByRole('button', { name: '保存图片' }).click();
    const download = page.waitForEvent('download');
    await page.getByRole('button', { name: '同意' }).click();
    expect((await download).suggestedFilename()).toMatch(/^tarmelo-\d+\.png$/);
    await expect(page.getByText('已保存到相册')).toBeVisible();
  });
});
