/*
 * Tests the language projects of a speaker: making, changing and deleting one, then finding and
 * deleting the recordings in it. The first test does everything through the page, while the second
 * prepares projects and sounds by calls to the server and opens the browser afterwards. Screens
 * pass the current project on through `languageInfo` in localStorage, so both tests read that
 * record to see which project the recorder gets. Going back is part of what is tested, as it must
 * neither repeat a creation nor reach a deleted project.
 */
import type { Page } from '@playwright/test';
import { signInMember } from './device';
import { expect, loseAnswer, shownPage, test } from './fixtures';

/**
 * The search covers the page shown, so buttons of a dialog are looked up through `page` instead.
 * `exact` counts for strings; a regular expression is matched as it is.
 */
const button = (page: Page, name: string | RegExp) =>
  shownPage(page).getByRole('button', { name, exact: true });

async function choose(page: Page, field: RegExp, option: string) {
  await button(page, field).click();
  await page.getByRole('dialog').getByRole('option', { name: option }).click();
}

test('a speaker sets up a language, mends it and deletes it', async ({ openPhone, server }) => {
  const page = await openPhone((await signInMember(server)).stored);
  await page.goto('/#/pages/yinpin/language-management');
  await button(page, '创建语言').click();

  await button(page, '创建项目').click();
  await expect(page.getByText('请选择民族语言').last()).toBeVisible();
  await button(page, /^民族语言/).click();
  await page.getByRole('dialog').getByRole('searchbox').fill('dong');
  // Pinyin without tones finds both names, as 侗 and 东 are read dong. The order is part of the
  // expectation.
  await expect(page.getByRole('option')).toHaveText([/侗族/, /东乡族/]);
  // The browser's back button closes the list, not the page.
  await page.goBack();
  await expect(page.getByRole('dialog')).toBeHidden();
  await choose(page, /^民族语言/, '侗族');
  await choose(page, /^省份/, '贵州省');
  await choose(page, /^城市/, '黔东南苗族侗族自治州');
  await choose(page, /^区县/, '黎平县');
  await choose(page, /^街道/, '肇兴镇');
  // 肇兴镇 belongs to the county chosen before. Another county must clear it, so the street asks for
  // a choice again and is handed over as an empty string.
  await choose(page, /^区县/, '从江县');
  await expect(button(page, /^街道.*请选择/)).toBeEnabled();

  // Both clicks together may make one project; the list is counted further down.
  await button(page, '创建项目').dblclick();
  await expect(page).toHaveURL(/word-list/);
  const handedOver = await page.evaluate(() => JSON.parse(localStorage.getItem('languageInfo')!));
  expect(handedOver).toMatchObject({ ethnic: '侗族', district: '从江县', street: '' });

  // Going back shows the project that was made, and makes no second one.
  await page.goBack();
  await expect(button(page, '创建项目')).toBeHidden();
  await shownPage(page).getByLabel('方言类型').fill('南部侗语');
  await button(page, '保存').click();
  await expect(shownPage(page).getByText('南部侗语')).toBeVisible();
  await page.goBack();
  await expect(shownPage(page).getByRole('listitem')).toHaveCount(1);
  await expect(shownPage(page).getByRole('listitem')).toContainText('南部侗语');

  await shownPage(page)
    .getByRole('listitem')
    .click({ position: { x: 30, y: 30 } });
  await expect(shownPage(page).getByLabel('方言类型')).toHaveValue('南部侗语');
  // The detour adds further screens of the project to the history, which the way back must skip
  // after the deletion.
  await button(page, '查看录音').click();
  await button(page, '语言设置').click();
  await loseAnswer(page, 'deleteLanguage');
  // The first deletion happens on the server, but its answer is lost, so the page reports a
  // failure. The second finds the project gone already, and that has to count as success.
  for (const outcome of ['删除失败', '删除成功']) {
    await button(page, '删除语言').click();
    await page.getByRole('dialog').getByRole('button', { name: '删除' }).click();
    await expect(page.getByText(outcome)).toBeVisible();
  }
  // The server's new list doesn't come.
  await page.route('**/api/call/languageRecordService', (route) => route.abort());
  await page.goBack();
  // The way back leads to no screen of the deleted project.
  const list = shownPage(page, 'pages/yinpin/language-management');
  await expect(list.getByRole('button', { name: '重试' })).toBeVisible();
  await expect(list.getByRole('listitem')).toHaveCount(0);
  await page.unrouteAll();
  await list.getByRole('button', { name: '重试' }).click();
  await expect(list.getByText('还没有创建语言')).toBeVisible();
});

test('recordings are found by word and page, deleted, and added to the project that is shown', async ({
  openPhone,
  server,
}) => {
  const member = await signInMember(server);
  const call = (action: string, data: object) =>
    member.device.call('languageRecordService', { action, ...data });
  const form = Object.fromEntries(
    'dialect languageLevel province city district street address remark'
      .split(' ')
      .map((field) => [field, '']),
  );
  // `Promise.all` keeps the order of the names, so `shown` is 侗族 and `other` 苗族, whichever call
  // ends first.
  const [shown, other] = await Promise.all(
    ['侗族', '苗族'].map(async (ethnic) => {
      const answer = await call('createLanguage', { languageInfo: { ...form, ethnic } });
      return answer.data.id as string;
    }),
  );
  // Eleven recordings are one more than a page of ten holds.
  for (let number = 1; number <= 11; number++) {
    const sound = await member.device.upload(
      'language-records/a.webm',
      '\x1aE\xdf\xa3 a sound',
      'audio/webm',
    );
    const wordData = { word: `100% 词&${number}`, audioUrl: sound, inputWord: '', duration: 2 };
    const saved = await call('saveRecording', { languageInfo: { id: shown }, wordData });
    expect(saved).toMatchObject({ code: 0 });
  }
  const page = await openPhone({
    ...member.stored,
    languageInfo: { ...form, id: other, ethnic: '苗族' },
  });
  // Unencoded, the & would end the parameter and cut off the 3; encoded it is %26, and the percent
  // sign %25.
  const word = encodeURIComponent('100% 词&3');
  await page.goto(`/#/pages/yinpin/language-detail?languageId=${shown}&word=${word}`);
  const rows = shownPage(page).getByRole('listitem');
  await expect(rows).toHaveText(/100% 词&3\s*时长: 2秒/);
  await button(page, '修改 100% 词&3').click();
  await expect(shownPage(page, 'pages/yinpin/recording')).toContainText('已录制');
  await page.goBack();
  await button(page, '所有记录').click();
  await expect(rows).toHaveCount(10);
  await button(page, '下一页').click();
  await expect(rows).toHaveCount(1);
  await rows.getByRole('button', { name: /删除/ }).click();
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).click();
  // The second page has lost its one row, so the first is shown again instead of an empty page.
  await expect(rows).toHaveCount(10);

  await button(page, '当前词汇').click();
  await rows.getByRole('button', { name: /删除/ }).click();
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).click();
  await button(page, '录制该词汇').click();
  await expect(shownPage(page, 'pages/yinpin/recording')).toBeVisible();
  const handedOver = await page.evaluate(() => JSON.parse(localStorage.getItem('languageInfo')!));
  expect(handedOver).toMatchObject({ id: shown, ethnic: '侗族' });

  // Another member gets the same answer as for a project that doesn't exist.
  const stranger = await openPhone((await signInMember(server)).stored);
  await stranger.goto(`/#/pages/yinpin/language-detail?languageId=${shown}`);
  await expect(shownPage(stranger).getByText('该语言项目已不存在')).toBeVisible();
  await expect(button(stranger, '继续录制')).toBeDisabled();
});
