/*
 * Plays a quiz of 15 questions and compares the result on the screen with the progress on the
 * server. The right answers come from the same content file that holds the level's words, so the
 * tests can answer rightly or wrongly on purpose. `choose` answers one question and stays on it,
 * while `answer` goes through a range and leads on after each; tests combine the two to stop in
 * the middle. The progress is read through the member's device, apart from the browser.
 */
import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { signInMember, type Member } from './device';
import { expect, shownPage, test as base } from './fixtures';

/** A member who learns a language whose words are asked for by their meaning alone. */
const test = base.extend<{ member: Member }>({
  member: async ({ server }, use) => use(await signInMember(server)),
  // `stored` builds on `member`, which is made once for a test, so the browser and the readings
  // from the server concern the same account.
  stored: async ({ member }, use) => use({ ...member.stored, currentLanguage: 'dawoer' }),
});

const LEVEL = 'node1-1-3';
const QUIZ = `/#/pages/level/choose?nodeId=${LEVEL}&level=${LEVEL}&unitIndex=0`;

/**
 * The path is relative to the working directory, so the tests have to be started from the one that
 * holds `content`.
 */
const file = 'content/达斡尔族-达斡尔语/关卡目录/dawoeryu_data.json';
const { words } = JSON.parse(readFileSync(file, 'utf8'))[LEVEL] as {
  words: { character: string; hanzi: string }[];
};
/**
 * A question may show either side of a word, so each pair is entered both ways. This needs texts
 * that are unique within the level, since a Map keeps the last value of a repeated key.
 */
const answers = new Map(
  words.flatMap(({ character, hanzi }) => [
    [character, hanzi],
    [hanzi, character],
  ]),
);

const prompt = (page: Page) => shownPage(page).getByRole('heading', { level: 2 });
const options = (page: Page) => shownPage(page).getByRole('group').getByRole('button');
const next = (page: Page) => shownPage(page).getByRole('button', { name: /下一题|查看结果/ });

/** Answers the question on the screen, which is the `number`th of 15. */
async function choose(page: Page, number: number, isRight: boolean) {
  // Without `exact`, 1/15 would also be found within 11/15.
  await expect(shownPage(page).getByText(`${number}/15`, { exact: true })).toBeVisible();
  // The question before slides out first.
  await expect(shownPage(page).getByRole('button', { disabled: true })).toHaveCount(0);
  await expect(options(page)).toHaveCount(4);
  const right = answers.get((await prompt(page).textContent())?.trim() ?? '') ?? '';
  const texts = await options(page).allTextContents();
  const place = texts.indexOf(right);
  // An answer missing from the options gives -1, and `nth(-1)` would quietly click the last
  // option. The test stops here instead.
  expect(place).toBeGreaterThanOrEqual(0);
  await options(page)
    .nth(isRight ? place : (place + 1) % 4)
    .click();
  // The right option gets the mark after a wrong answer, too.
  await expect(options(page).nth(place)).toContainText('✓');
}

async function answer(page: Page, from: number, to: number, isRight = true) {
  for (let number = from; number <= to; number++) {
    await choose(page, number, isRight);
    await next(page).click();
  }
}

const passedLevels = async ({ device, user }: Member) =>
  (await device.call('getUserLevelProgress', { user_id: user._id })).data?.dawoer ?? [];

test('twelve right answers of fifteen pass, also after a reload in the middle', async ({
  page,
  member,
}) => {
  await page.goto(QUIZ);
  // Three wrong answers leave twelve right ones: four here, the eighth, and seven after the
  // reload.
  await answer(page, 1, 3, false);
  await answer(page, 4, 7);
  await choose(page, 8, true);
  await page.reload();
  // The eighth question was answered but not left, so its answer must still show after the reload.
  await expect(options(page).filter({ hasText: '✓' })).toHaveCount(1);
  await next(page).click();
  await answer(page, 9, 15);
  await expect(shownPage(page).getByText('答对: 12/15')).toBeVisible();
  // The message comes with a movement.
  const gap = async () => {
    const message = await page.locator('.van-toast', { hasText: '进度已保存' }).boundingBox();
    const button = await page.getByRole('button', { name: '返回关卡' }).boundingBox();
    // The space between the bottom of the message and the top of the button: a message at 500 with
    // a height of 40 and a button at 600 leave 60. A negative number means that they overlap.
    return button!.y - message!.y - message!.height;
  };
  await expect.poll(gap, { intervals: [100] }).toBeGreaterThan(0);
  expect(await passedLevels(member)).toEqual([`dawoer:${LEVEL}`]);
});

test('one answer fewer passes nothing, and the same questions can be tried again', async ({
  page,
  member,
}) => {
  await page.goto(QUIZ);
  await expect(prompt(page)).toBeVisible();
  const first = await prompt(page).textContent();
  // Four wrong answers leave eleven right ones, one too few, and the result lists four items.
  await answer(page, 1, 4, false);
  // The Enter key leads on, too.
  await choose(page, 5, true);
  await expect(next(page)).toBeFocused();
  await page.keyboard.press('Enter');
  await answer(page, 6, 15);
  await expect(shownPage(page).getByText('答对: 11/15')).toBeVisible();
  await expect(shownPage(page).getByText('15 题答对 12 题即可过关')).toBeVisible();
  await expect(shownPage(page).getByRole('listitem')).toHaveCount(4);
  expect(await passedLevels(member)).toEqual([]);

  await shownPage(page).getByRole('button', { name: '重新开始' }).click();
  await expect(shownPage(page).getByText('1/15', { exact: true })).toBeVisible();
  await expect(prompt(page)).toHaveText(first ?? '');
});

test('without a network it says so and tries again; what is passed then is sent later', async ({
  page,
  context,
  member,
}) => {
  // Both sources of the words must fail. The expression is kept in a constant because `unroute`
  // needs the same one.
  const unreachable = /\/content\/|vocabService/;
  await page.route(unreachable, (route) => route.abort());
  await page.goto(QUIZ);
  await expect(shownPage(page).getByText('加载失败，请检查网络')).toBeVisible();
  await page.unroute(unreachable);
  await shownPage(page).getByRole('button', { name: '重试' }).click();

  await answer(page, 1, 14);
  await choose(page, 15, true);
  // The last answer is given while online, and the network goes before the result is opened, so
  // the saving is what fails.
  await context.setOffline(true);
  await next(page).click();
  await expect(page.getByText('已保存在本机，联网后自动同步')).toBeVisible();
  // The device isn't bound to the browser's context, so it still reaches the server.
  expect(await passedLevels(member)).toEqual([]);

  await context.setOffline(false);
  await shownPage(page).getByRole('button', { name: '返回关卡' }).click();
  await expect.poll(() => passedLevels(member)).toEqual([`dawoer:${LEVEL}`]);
});

test('another study language begins anew', async ({ page }) => {
  await page.goto(QUIZ);
  await answer(page, 1, 2);
  await page.evaluate(() => {
    localStorage.setItem('currentLanguage', '"nushu"');
    // Browsers send this event to other tabs, not to the one that wrote the value. Sending it by
    // hand imitates a change made in another tab.
    window.dispatchEvent(new StorageEvent('storage', { key: 'currentLanguage' }));
  });
  await expect(shownPage(page).getByText('1/15', { exact: true })).toBeVisible();
  await expect(
    shownPage(page)
      .getByText(/\p{Script=Nushu}/u)
      .first(),
  ).toBeVisible();
});
