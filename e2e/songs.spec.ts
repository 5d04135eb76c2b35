import type { Page } from '@playwright/test';
import { expect, shownPage, test } from './fixtures';

const CATALOGUE = '**/songList.json';

/** How many songs are playing. */
const sounding = (page: Page) =>
  page
    .locator('audio')
    .evaluateAll(
      (players) => players.filter((player) => !(player as HTMLAudioElement).paused).length,
    );

test('songs are found and played, one at a time, and none once the list is left', async ({
  page,
}) => {
  await page.goto('/#/pages/song/list');
  const list = shownPage(page);
  const card = list.locator('.slot:not([inert])');
  await expect(card).toContainText('送别');

  await card.getByRole('button', { name: '播放' }).click();
  await expect(list.locator('.bar')).toContainText('送别');
  await expect.poll(() => sounding(page)).toBe(1);

  await list.getByRole('searchbox').fill('童谣');
  await expect(list.getByRole('listitem')).toHaveCount(1);
  await list.getByRole('listitem').getByRole('button', { name: '播放' }).click();
  await expect(card).toContainText('两只老虎');
  await expect(list.locator('.bar')).toContainText(/两只老虎.*00:0[1-9]/);
  await expect(card.getByRole('button', { name: '暂停' })).toBeVisible();
  expect(await sounding(page)).toBe(1);

  await card.getByRole('button', { name: '女书' }).click();
  await expect(card.locator('[aria-current=true]')).toContainText(/^\p{Script=Nushu}/u);

  await card.getByRole('button', { name: '两只老虎' }).click();
  await expect(shownPage(page, 'pages/song/player')).toBeVisible();
  await expect.poll(() => sounding(page)).toBe(0);
});

test('on a low screen nothing covers the search and what it finds', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await page.goto('/#/pages/song/list');
  const list = shownPage(page);
  const top = async (selector: string) => (await list.locator(selector).boundingBox())?.y ?? 0;
  const row = list.getByRole('listitem').first();
  const endOf = async () => {
    const box = await row.boundingBox();
    return box ? box.y + box.height : Infinity;
  };
  await expect(row).toBeVisible();
  expect(await endOf()).toBeLessThanOrEqual(await top('.bar'));

  const before = await top('.search-bar');
  await list.getByRole('searchbox').fill('童谣');
  await expect(list.getByRole('listitem')).toHaveCount(1);
  expect(await top('.search-bar')).toBeLessThan(before / 3);
  // Below it there is room for a phone's keyboard.
  expect(await endOf()).toBeLessThan(320);
});

test.describe('in the player', () => {
  test.use({ stored: { privacyAgreed: true, currentLanguage: 'chaoxianyu' } });

  test('lyrics in the script of the study language follow the voice', async ({ page }) => {
    await page.goto('/#/pages/song/player?id=song-4');
    const player = shownPage(page);
    const lines = player.locator('.lyrics button');
    const sung = player.locator('.lyrics [aria-current=true]');
    await expect(lines.first()).toContainText(/^\p{Script=Hangul}/u);
    await expect(sung).toHaveCount(0);

    await player.getByRole('button', { name: '显示原文' }).click();
    await expect(player.getByRole('slider')).toBeEnabled();
    await lines.filter({ hasText: '真奇怪！' }).first().click();
    await expect(sung).toContainText('真奇怪！');
    await player.getByRole('button', { name: '播放' }).click();
    await expect(sung).toContainText('两只老虎');
    await expect(sung).toBeInViewport();

    // As headphones do: pulled out, they pause the song, and their button lets it go on.
    const audio = player.locator('audio');
    await audio.evaluate((element: HTMLAudioElement) => element.pause());
    await expect(player.getByRole('button', { name: '播放' })).toBeVisible();
    await audio.evaluate((element: HTMLAudioElement) => element.play());
    await expect(player.getByRole('button', { name: '暂停' })).toBeVisible();

    await player.getByRole('slider').fill('0');
    await expect(player).toContainText('00:00');
    await page.setViewportSize({ width: 740, height: 360 });
    await expect(player.getByRole('button', { name: '暂停' })).toBeInViewport({ ratio: 1 });
    await expect(lines.first()).toBeInViewport();
    await player.getByRole('button', { name: '暂停' }).click();
    await expect.poll(() => sounding(page)).toBe(0);
  });
});

test('a store without songs says so, and a list that did not come is asked for again', async ({
  page,
}) => {
  await page.route(CATALOGUE, (route) => route.abort());
  await page.goto('/#/pages/song/list');
  const retry = shownPage(page).getByRole('button', { name: '重试' });
  await expect(retry).toBeVisible();
  await page.unroute(CATALOGUE);
  await page.route(CATALOGUE, (route) => route.fulfill({ json: [] }));
  await retry.click();
  await expect(shownPage(page)).toContainText('新歌很快就来');

  await page.goto('/#/pages/song/player?id=song-9');
  await expect(page.getByText('找不到歌曲数据')).toBeVisible();
  await expect(shownPage(page, 'pages/song/list')).toBeVisible();
});
