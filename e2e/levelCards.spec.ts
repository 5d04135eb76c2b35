/*
 * Plays the exercises of a level, namely the pairing game, the cards and the unit study, and
 * checks what a passed level leaves on the phone and on the server. Four fixed words replace the
 * course file before each test, so counts such as 4/4 are known in advance. The `member` fixture
 * signs in once and supplies the phone's `stored` state, so a test can ask the server about the
 * very member who is playing. Exercises are mostly opened through `open`, which puts the map
 * behind them in the history.
 */
import type { Page } from '@playwright/test';
import { signInMember, type Member } from './device';
import { expect, shownPage, test as base } from './fixtures';

/**
 * Counts, percentages and the score in the tests rest on there being four words. Their order
 * matters too, since the timed game joins the first pair, leaves, and then joins the second.
 */
const WORDS = { 𛉁: '请', 𛆳: '不', 𛋔: '这', 𛅰: '一' };
const MAP = '/#/pages/level/list';
const GAME = '/#/pages/level/play?nodeId=node1-1-2&unitIndex=0&level=node1-1-2';
const CARDS = '/#/pages/level/conversation?id=node1-1-1';
const UNIT = '/#/pages/level/unit-study?unitId=unit_1&title=%E7%AC%AC';

const test = base.extend<{ member: Member }>({
  member: async ({ server }, use) => use(await signInMember(server)),
  stored: async ({ member }, use) => use(member.stored),
});

test.beforeEach(async ({ page }) => {
  const words = Object.entries(WORDS).map(([character, hanzi]) => ({ character, hanzi }));
  // Playwright tries the route added last first, so a test can override this answer by adding its
  // own.
  await page.route('**/levelsData.json', (route) => route.fulfill({ json: { 1: { words } } }));
});

/** Opens an exercise over the map, where it goes back to. */
async function open(page: Page, address: string) {
  await page.goto(MAP);
  await expect(shownPage(page, 'pages/level/list')).toBeVisible();
  // Both addresses differ only behind the hash, so this moves within the running app instead of
  // loading it again.
  await page.goto(address);
}

const button = (page: Page, name: string | RegExp) => shownPage(page).getByRole('button', { name });
const tile = (page: Page, text: string) => shownPage(page).locator('.tile', { hasText: text });
const passedLevels = async (member: Member) =>
  (await member.device.call('getUserLevelProgress', { user_id: member.user._id })).data;
/**
 * A key that was never written reads as null rather than failing in `JSON.parse`.
 */
const stored = (page: Page, key: string) =>
  page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key);

async function join(page: Page, words: [string, string][]) {
  for (const [character, hanzi] of words) {
    await tile(page, character).click();
    await tile(page, hanzi).click();
    // Waiting for the tick keeps the next click from being taken as part of a pair that is not
    // settled yet.
    await expect(tile(page, hanzi)).toContainText('✓');
  }
}

test('pairing all words passes the level', async ({ page, member }) => {
  // The clock has to be replaced before the app loads, so that its timers are the controlled ones.
  await page.clock.install();
  await open(page, GAME);
  await expect(tile(page, '不')).toBeVisible();
  // The mark on a wrong pair goes away by itself. A stopped clock holds it until it has been seen,
  // and `resume` then lets it vanish. The added second puts the stop ahead of the page's clock,
  // which cannot be stopped in its past.
  await page.clock.pauseAt(Date.now() + 1000);
  await tile(page, '𛉁').click();
  await tile(page, '不').click();
  await expect(tile(page, '不')).toHaveClass(/wrong/);
  await page.clock.resume();
  await expect(tile(page, '不')).not.toHaveClass(/wrong/);
  await join(page, Object.entries(WORDS));
  await expect(shownPage(page)).toContainText('已配对: 4/4');
  await expect.poll(() => passedLevels(member)).toEqual({ nushu: ['nushu:node1-1-2'] });
  expect(await stored(page, 'completedLevels')).toMatchObject({ 'node1-1-2': { score: 40 } });
  await button(page, '返回关卡').click();
  await expect(shownPage(page, 'pages/level/list')).toBeVisible();
});

test('the time runs only while the game is seen, and then it is over', async ({ page, member }) => {
  await page.clock.install();
  await open(page, GAME);
  await join(page, Object.entries(WORDS).slice(0, 1));
  await page.goto('/#/pages/read/translators');
  await expect(shownPage(page, 'pages/read/translators')).toBeVisible();
  // A hundred seconds pass on another screen. If they counted, the game would be over and the
  // second pair could not be joined, as 61 seconds in view are enough to end it below.
  await page.clock.runFor(100_000);
  await page.goBack();
  await join(page, Object.entries(WORDS).slice(1, 2));
  await page.clock.runFor(61_000);
  await expect(shownPage(page)).toContainText('游戏结束');
  await expect(shownPage(page)).toContainText('已配对: 2/4');
  // Running out of time with two of four pairs must leave the server without a passed level.
  expect(await passedLevels(member)).toEqual({});
  await button(page, '重新开始').click();
  await expect(shownPage(page).locator('.matched')).toHaveCount(0);
  await join(page, Object.entries(WORDS));
  await expect(shownPage(page)).toContainText('已配对: 4/4');
});

test('cards turn, and behind the last one the level is passed, also without a network', async ({
  page,
}) => {
  await open(page, CARDS);
  await expect(shownPage(page)).toContainText('1 / 4');
  await expect(button(page, '上一个')).toBeDisabled();
  await expect(shownPage(page).getByText('请')).toBeHidden();
  await button(page, /𛉁/).click();
  await expect(shownPage(page).getByText('请')).toBeVisible();
  // The first card is already open, so three clicks lead to the fourth.
  for (let card = 2; card <= 4; card++) await button(page, '下一个').click();
  await expect(shownPage(page)).toContainText('4 / 4');
  // Just the saving of progress fails here. The level still has to count as passed, kept on the
  // phone, and the learner is told so.
  await page.route('**/saveLevelProgress', (route) => route.abort());
  await button(page, '完成学习').click();
  await expect(page.getByText('已保存在本机')).toBeVisible();
  await expect(shownPage(page, 'pages/level/list')).toBeVisible();
  expect(await stored(page, 'userProgress')).toEqual({ nushu: ['nushu:node1-1-1'] });
});

test('a unit is learned to its end', async ({ page, member }) => {
  await open(page, UNIT);
  // The percentage and the count stand in neighbouring elements, so their texts join without a
  // blank: one of four is 25%.
  await expect(shownPage(page)).toContainText('25%1/4');
  for (let card = 2; card <= 4; card++) await button(page, '下一个').click();
  // The wait starts before the click, since the request could otherwise be gone before anyone
  // listens.
  const told = page.waitForRequest((request) =>
    Boolean(request.postData()?.includes('updateLastCompletedLevel')),
  );
  await button(page, '完成学习').click();
  // The address names the unit `unit_1`. Set between `unit` and `Complete` it gives
  // `unitunit_1Complete`, so the doubled word is expected.
  expect((await told).postDataJSON()).toMatchObject({
    userId: member.user._id,
    unitIndex: 0,
    levelId: 'unitunit_1Complete',
    unitComplete: true,
  });
  expect((await (await told).response())?.ok()).toBe(true);
  await expect(page.getByText('本单元学习完成')).toBeVisible();
  await expect(shownPage(page, 'pages/level/list')).toBeVisible();
  expect(await stored(page, 'nushu_unit_unit_1')).toBe(4);
});

test('without a network the words of the last time serve; without any, it can be tried again', async ({
  page,
}) => {
  // Words can come from the level file or from the vocabulary service, so both have to be cut to
  // leave the app with nothing.
  const cut = async () => {
    await page.route('**/levelsData.json', (route) => route.abort());
    await page.route('**/api/call/vocabService', (route) => route.abort());
  };
  await cut();
  await open(page, CARDS);
  await expect(shownPage(page)).toContainText('加载失败，请检查网络');
  await page.goto(GAME);
  await expect(page.getByRole('alert')).toContainText('加载失败，请检查网络');
  await expect(button(page, '重试')).toBeVisible();
  // Without a handler this removes every route for the pattern, the one from `beforeEach` too, so
  // a new answer is needed. The service stays cut, and the retry has to manage with the file
  // alone.
  await page.unroute('**/levelsData.json');
  await page.route('**/levelsData.json', (route) =>
    route.fulfill({ json: { 1: { words: [{ character: '𛉁', hanzi: '请' }] } } }),
  );
  await button(page, '重试').click();
  await expect(button(page, /𛉁/)).toBeVisible();
  // Both sources are gone again, so the word shown next can only be the one that the retry
  // brought.
  await cut();
  await page.goto(GAME);
  await expect(tile(page, '请')).toBeVisible();
});

test('the map brings what cards need to explain their words without a network', async ({
  page,
}) => {
  await page.addInitScript(() => localStorage.setItem('app_language', '"vi"'));
  const brought = page.waitForResponse('**/meanings/vi.json');
  await page.goto(MAP);
  // A response is reported once its headers are there. Waiting for its end makes sure the whole
  // list has arrived before further requests for meanings are aborted.
  await (await brought).finished();
  await page.route('**/meanings/**', (route) => route.abort());
  await page.goto(CARDS);
  await button(page, /𛆳/).or(button(page, /𛉁/)).first().click();
  await expect(shownPage(page).getByText('xin; mời')).toBeVisible();
});

test('cards of a language without a course say that there is none yet', async ({ page }) => {
  await page.addInitScript(() => localStorage.setItem('currentLanguage', '"yueyu"'));
  await page.goto(CARDS);
  await expect(shownPage(page)).toContainText('该语言的课程正在开发中');
});
