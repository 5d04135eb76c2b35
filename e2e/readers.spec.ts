/*
 * Checks that a reader of Arabic, Hindi or German can study a minority language without meeting
 * Chinese. Each entry of the table becomes one test, which signs a member in, seeds the browser's
 * storage with the two languages, and then goes from the home card through a dictionary search to
 * a quiz. The quiz answers are computed from the same content files that hold the course and the
 * meanings, so the test follows changes to that content.
 */
import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { explainer } from '../src/text/meanings';
import { signInMember } from './device';
import { expect, shownPage, test } from './fixtures';

const stored = (file: string) => JSON.parse(readFileSync(`content/${file}`, 'utf8'));

interface Reader {
  reader: string;
  study: string;
  dictionary: string;
  course: string;
  /** What the reader types to find water, and the word that he finds. */
  water: [typed: string, word: string];
}

const READERS: Reader[] = [
  {
    reader: 'ar',
    study: 'dawoer',
    dictionary: 'dawoervue',
    course: '达斡尔族-达斡尔语/关卡目录/dawoeryu_data.json',
    water: ['ماء', 'oso'],
  },
  {
    reader: 'hi',
    study: 'dongxiangyu',
    dictionary: 'dongxiangyuvue',
    course: '东乡族-东乡语/关卡目录/dongxiangyu_data.json',
    water: ['पानी', 'usu'],
  },
  {
    reader: 'de',
    study: 'tuyu',
    dictionary: 'tuyuvue',
    course: '土族-土语/关卡目录/tuyu_data.json',
    water: ['wasser', 'shzu'],
  },
];

const HAN = /\p{Script=Han}/u;

/** Answers all questions rightly by what the words of the level mean to the reader. */
async function passQuiz(page: Page, { reader, course }: Reader) {
  const level = 'node1-1-3';
  const explain = explainer(stored(`meanings/${reader}.json`), {
    senses: stored(`meanings/senses/${reader}.json`),
  });
  const { words } = stored(course)[level] as { words: { character: string; hanzi: string }[] };
  const answers = new Set(
    words.flatMap(({ character, hanzi }) => {
      // The key has to equal the text on the screen. For 'ar' the separator is swapped, so 'a; b'
      // becomes 'a؛ b'; for the others the replacement changes nothing.
      const meaning = (explain(hanzi) ?? '').replaceAll('; ', reader === 'ar' ? '؛ ' : '; ');
      // A question may show the word and offer meanings, or the reverse, so both orders count as
      // right.
      return [`${character} ${meaning}`, `${meaning} ${character}`];
    }),
  );
  await page.goto(`/#/pages/level/choose?nodeId=${level}&level=${level}&unitIndex=0`);
  const quiz = shownPage(page, 'pages/level/choose');
  for (let number = 1; number <= 15; number++) {
    await expect(quiz.getByText(`${number}/15`, { exact: true })).toBeVisible();
    await expect(quiz.getByRole('button', { disabled: true })).toHaveCount(0);
    const prompt = (await quiz.getByRole('heading', { level: 2 }).textContent())?.trim() ?? '';
    const options = quiz.getByRole('group').getByRole('button');
    const texts = await options.allTextContents();
    const right = texts.findIndex((text) => answers.has(`${prompt} ${text}`));
    // Stops here with the question in the message, because nth(-1) would quietly click the last
    // option.
    expect(right, `${prompt}: ${texts.join(', ')}`).toBeGreaterThanOrEqual(0);
    await options.nth(right).click();
    await quiz.locator('button:focus').click();
  }
  await expect(quiz.locator('.score')).toContainText('15/15');
}

for (const person of READERS) {
  const { reader, study, dictionary, water } = person;
  test(`somebody who reads ${reader} learns ${study} without Chinese`, async ({ page, server }) => {
    const member = await signInMember(server);
    await page.addInitScript(
      (values) => {
        // The init script runs again whenever a document loads; without this return a reload would
        // overwrite what the app has stored since.
        if (localStorage.getItem('app_language')) return;
        for (const [key, value] of Object.entries(values)) {
          localStorage.setItem(key, JSON.stringify(value));
        }
      },
      { ...member.stored, app_language: reader, currentLanguage: study },
    );
    await page.goto('/');
    const card = page.locator('.ios-card-active .ios-word-meaning');
    // Text has to be there first, since an empty card would also pass the check for Han characters
    // below.
    await expect(card).toHaveText(/\S/);
    await expect(card).not.toHaveText(HAN);

    await page.goto(`/#/pages/dict/${dictionary}`);
    const [typed, word] = water;
    await shownPage(page).getByRole('searchbox').fill(typed);
    const found = shownPage(page).locator('.dictionary-row').first();
    await expect(found.locator('.headword')).toHaveText(word);
    await expect(found.locator('.line').last()).not.toHaveText(HAN);
    await found.click();
    await expect(shownPage(page).locator('h2.headword')).toHaveText(word);
    // Ignores case, so that the typed 'wasser' also matches 'Wasser'.
    await expect(shownPage(page).locator('dl')).toContainText(new RegExp(typed, 'i'));

    await passQuiz(page, person);
  });
}
