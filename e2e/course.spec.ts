/*
 * Plays a course unit as a learner does, level by level, and then looks at the progress on the
 * server and on a second phone. The words come from the course's own content file, from which the
 * helpers work out the right pairs and answers. Each helper begins in an opened level and ends on
 * the map, so the test can run them in turn.
 */
import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { signInMember } from './device';
import { expect, shownPage, test } from './fixtures';

const MAP = 'pages/level/list';

const file = 'content/达斡尔族-达斡尔语/关卡目录/dawoeryu_data.json';
const { words } = JSON.parse(readFileSync(file, 'utf8'))['node1-1-1'] as {
  words: { character: string; hanzi: string }[];
};

const button = (page: Page, name: string | RegExp) => shownPage(page).getByRole('button', { name });
/**
 * The map also holds slots that are inert; only levels in the slot in use are counted.
 */
const levels = (page: Page) => shownPage(page, MAP).locator('.slot:not([inert]) .level');
const backToMap = async (page: Page) => {
  await button(page, '返回关卡').click();
  await expect(shownPage(page, MAP)).toBeVisible();
};

async function learnCards(page: Page) {
  await expect(shownPage(page, 'pages/level/conversation')).toBeVisible();
  // One tap fewer than there are words: five words need four, and the last card has the button
  // that ends the level.
  for (let card = 1; card < words.length; card++) await button(page, '下一个').click();
  await button(page, '完成学习').click();
  await expect(shownPage(page, MAP)).toBeVisible();
}

async function matchWords(page: Page) {
  const tiles = shownPage(page).locator('.tile');
  await expect(tiles).toHaveCount(8);
  // Read once before any tap, since a matched tile gets a ✓ and its text would no longer be equal.
  const texts = (await tiles.allTextContents()).map((text) => text.trim());
  for (const { character, hanzi } of words) {
    // Eight tiles hold four pairs, so a word of the level may be absent from the board.
    if (!texts.includes(character)) continue;
    await tiles.nth(texts.indexOf(character)).click();
    await tiles.nth(texts.indexOf(hanzi)).click();
    await expect(tiles.nth(texts.indexOf(hanzi))).toContainText('✓');
  }
  await backToMap(page);
}

async function answerQuestions(page: Page) {
  // A question may show either side of a word, so both directions are entered.
  const answers = new Map(
    words.flatMap(({ character, hanzi }) => [
      [character, hanzi],
      [hanzi, character],
    ]),
  );
  for (let number = 1; number <= 15; number++) {
    await expect(shownPage(page).getByText(`${number}/15`, { exact: true })).toBeVisible();
    // The question before slides out first.
    await expect(shownPage(page).getByRole('button', { disabled: true })).toHaveCount(0);
    const prompt = await shownPage(page).getByRole('heading', { level: 2 }).textContent();
    const answer = answers.get(prompt?.trim() ?? '') ?? '';
    await shownPage(page)
      .getByRole('group')
      .getByRole('button', { name: answer, exact: true })
      .click();
    // The last question offers 查看结果 instead of 下一题.
    await button(page, /下一题|查看结果/).click();
  }
  await backToMap(page);
}

/** Opens the map of a course whose first unit is cut short. */
async function openMap(page: Page) {
  await page.route('**/api/call/vocabService', async (route) => {
    const response = await route.fetch();
    const answer = await response.json();
    // Keeps the nodes 0 to 2 of the first stage and drops the rest. Answers of the same service
    // without units pass unchanged.
    answer.result.data.units?.[0].stages[0].nodes.splice(3);
    await route.fulfill({ response, json: answer });
  });
  await page.goto(`/#/${MAP}`);
}

test('a unit is passed, one level of it without a network, and another phone knows all of it', async ({
  openPhone,
  server,
}) => {
  const { stored, device, user } = await signInMember(server);
  const onPhone = { ...stored, currentLanguage: 'dawoer' };
  const page = await openPhone(onPhone);
  await openMap(page);
  for (const [place, pass] of [learnCards, matchWords, answerQuestions].entries()) {
    await expect(levels(page).nth(place)).toHaveAttribute('aria-current', 'step');
    await levels(page).nth(place).click();
    await expect(shownPage(page, MAP)).toBeHidden();
    // The second level is cut off only after it has opened. It is finished and left offline, and
    // the network returns before the third.
    if (place === 1) await page.context().setOffline(true);
    await pass(page);
    await page.context().setOffline(false);
  }
  // After three passed levels the map moves on to the next unit, which isn't cut and shows seven.
  await expect(levels(page)).toHaveCount(7);
  await expect(levels(page).first()).toHaveAttribute('aria-current', 'step');
  const passed = ['dawoer:node1-1-1', 'dawoer:node1-1-2', 'dawoer:node1-1-3'];
  const { data } = await device.call('getUserLevelProgress', { user_id: user._id });
  // Holds the level passed offline too. The list is sorted because its order doesn't matter.
  expect(data.dawoer.toSorted()).toEqual(passed);

  // Starts with the same stored values as the first phone had, without what was passed there, so
  // the progress must come from the server.
  const other = await openPhone(onPhone);
  await openMap(other);
  await expect(levels(other)).toHaveCount(7);
  await other.getByRole('button', { name: '上一个' }).click();
  await expect(levels(other)).toHaveCount(3);
  for (const level of await levels(other).all()) {
    await expect(level).toHaveAccessibleName(/已完成/);
  }
});
