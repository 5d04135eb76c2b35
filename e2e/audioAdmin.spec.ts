import { signInMember } from './device';
import { expect, glimpse, loseAnswer, pullDown, shownPage, test } from './fixtures';

test.use({
  stored: async ({ server }, use) => {
    const { stored } = await signInMember(server, { administrator: true });
    await use(stored);
  },
});

test('an administrator finds a speaker, and deletes a recording', async ({ page, server }) => {
  const { device, user } = await signInMember(server);
  const ask = (action: string, data: object) =>
    device.call('languageRecordService', { action, ...data });
  const names = 'ethnic dialect languageLevel province city district street address remark'.split(
    ' ',
  );
  const languageInfo = { ...Object.fromEntries(names.map((name) => [name, name])), ethnic: '壮族' };
  const { data: project } = await ask('createLanguage', { languageInfo });
  for (let number = 1; number <= 21; number++) {
    const audioUrl = await device.upload('language-records/a.ogg', 'OggS a sound', 'audio/ogg');
    const wordData = { word: `词${number}`, audioUrl, duration: number === 7 ? 0 : 1 };
    await ask('saveRecording', { languageInfo: project, wordData });
  }
  await page.goto('/#/pages/yinpin/audio-management');
  const speaker = shownPage(page).getByRole('button', { name: '录制音频: 21' });
  await speaker.click();
  const audios = shownPage(page, 'pages/admin/user-audios');
  await expect(audios.locator('.row')).toHaveCount(20);
  await loseAnswer(page, 'deleteAudio');
  for (const outcome of ['删除失败', '删除成功']) {
    await audios.getByRole('button', { name: '删除 词21', exact: true }).click();
    await Promise.all([
      glimpse(page, '.van-toast', outcome),
      page.getByRole('dialog').getByRole('button', { name: '删除' }).click(),
    ]);
  }
  await expect(audios.locator('.row')).toHaveCount(20);
  await expect(audios).toContainText('录制音频: 20');
  await audios.getByRole('searchbox').fill('词7');
  await page.keyboard.press('Enter');
  await expect(audios.locator('.row')).toHaveCount(1);
  // The length of a sound that was chosen as a file isn't known.
  await expect(audios.locator('.row')).not.toContainText('时长');

  let asked = 0;
  page.on('request', (request) => {
    if (request.postData()?.includes('getUserAudios')) asked++;
  });
  for (const [keyword, rows] of [
    ['词7', 1],
    ['nothing', 0],
  ] as const) {
    await audios.getByRole('searchbox').fill(keyword);
    await page.keyboard.press('Enter');
    await expect(audios.locator('.row')).toHaveCount(rows);
    asked = 0;
    await pullDown(page, 230);
    await expect.poll(() => asked).toBe(1);
    await expect(audios.locator('.van-loading')).toHaveCount(0);
    expect(asked).toBe(1);
  }

  await page.evaluate(() => localStorage.setItem('app_language', '"en"'));
  await page.reload();
  await expect(audios.locator('.row').first()).toContainText('Zhuang');

  // A recording goes with its account, but not when only the account's ID changes.
  const remove = async (word: string) => {
    const button = audios.getByRole('button', { name: `Delete ${word}`, exact: true });
    await button.click();
    await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
    await expect(button).toHaveCount(0);
  };
  const db = server.openDatabase();
  const account = user._id!;
  await db.updateTable('users').set({ publicId: 'renamed' }).where('_id', '=', account).execute();
  await remove('词20');
  const { data: left } = await ask('getLanguageRecordings', { languageId: project.id });
  expect(left).toHaveLength(19);
  await db.deleteFrom('users').where('_id', '=', account).execute();
  await db.destroy();
  await remove('词19');
});
