/*
 * Drives the word recorder in a browser with a simulated microphone and compares what the screen
 * says with what the server holds. The tests sign a member in, open a phone with his stored
 * values, record words, and then disturb the way to the server: the network is cut, requests are
 * held, answered falsely or aborted, and pages are reloaded. Calls through the member's own device
 * bypass the page and its routes, so they show the server's true state at that moment. Order
 * matters throughout: watchers for messages, requests and responses start before the action that
 * causes them, and recordings that wait on the phone are tried again when a network returns or the
 * page loads.
 */
import type { Page } from '@playwright/test';
import playwright from '../playwright.config';
import type { TestServer } from '../server/testing';
import { recording, signInMember } from './device';
import { expect, glimpse, shownPage, test } from './fixtures';

const { launchOptions } = playwright.use ?? {};
// The launch options and arguments of the config are spread in again, because the value given here
// takes their place. The two added switches make Chromium supply a simulated microphone and grant
// access to it without a prompt.
test.use({
  launchOptions: {
    ...launchOptions,
    args: [
      ...(launchOptions?.args ?? []),
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
    ],
  },
});

const button = (page: Page, name: string) =>
  shownPage(page).getByRole('button', { name, exact: true });

/**
 * Expects the recorder to be open already at this word, and leaves a finished sound that isn't
 * saved yet. Waiting for the heading keeps the taps from landing on the word before, when the
 * recorder has just moved on.
 */
async function record(page: Page, word: string) {
  await expect(shownPage(page).getByRole('heading', { name: word, exact: true })).toBeVisible();
  await button(page, '开始录音').click();
  await expect(shownPage(page)).toContainText('录音中');
  // The made-up microphone beeps once a second.
  await page.waitForTimeout(1100);
  // The second tap of a double tap doesn't begin anew.
  await button(page, '停止录音').dblclick({ delay: 80 });
  await expect(shownPage(page)).toContainText('录音完成');
}

/**
 * The watch for the message is set up before the click, so a toast that vanishes quickly isn't
 * missed.
 */
const saveAndHear = (page: Page, message: string) =>
  Promise.all([
    glimpse(page, '.van-toast, .plain-message', message),
    button(page, '保存录音').click(),
  ]);

const FORM = {
  ...{ ethnic: '苗族', dialect: '', languageLevel: '', province: '贵州省', city: '' },
  ...{ district: '', street: '', address: '', remark: '' },
};

/** A member with a project that his phone records into. */
async function startProject(server: TestServer) {
  const member = await signInMember(server);
  const ask = (action: string, data: object) =>
    member.device.call('languageRecordService', { action, userId: member.user.id, ...data });
  const { id } = (await ask('createLanguage', { languageInfo: FORM })).data;
  // Yields the reading typed for each recording (inputWord), not the word itself, so two
  // recordings of the same word can be told apart by what was filled in.
  const readings = async (): Promise<string[]> =>
    (await ask('getLanguageRecordings', { languageId: id })).data.map(
      ({ inputWord }: { inputWord: string }) => inputWord,
    );
  return { ask, id, readings, stored: { ...member.stored, languageInfo: { id, ...FORM } } };
}

const WATER = '/#/pages/yinpin/recording?word=%E6%B0%B4&frequency=3';
/**
 * Saving, deleting and listing all go through this one address; tests that want to hold just one
 * of them look for the action's name in the posted body.
 */
const SERVICE = '**/api/call/languageRecordService';

async function agreeTo(page: Page, name: string) {
  await button(page, name).click();
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
}

/**
 * Going offline and straight back gives the page a fresh online event, which prompts it to send
 * what still waits. Calling this while already online works too, as the first step makes the
 * change.
 */
async function nextNetwork(page: Page) {
  await page.context().setOffline(true);
  await page.context().setOffline(false);
}

test('three words are recorded, one without a network, and found on another phone', async ({
  openPhone,
  server,
}) => {
  const member = await signInMember(server);
  const ask = (action: string, data: object) =>
    member.device.call('languageRecordService', { action, userId: member.user.id, ...data });
  const { data } = await ask('createLanguage', { languageInfo: FORM });
  const languageInfo = { id: data.id, ...FORM };

  const page = await openPhone({ ...member.stored, languageInfo });
  await page.goto('/#/pages/yinpin/word-list');
  const rows = shownPage(page).getByRole('button', { name: /频率/ });
  await expect(rows).toHaveCount(50);
  const words = (await rows.locator('.word').allInnerTexts()).slice(0, 3) as [
    string,
    string,
    string,
  ];

  await rows.first().click();
  await record(page, words[0]);
  // Playing shows only as a passing state of the button, so the watch for it starts together with
  // the click.
  await Promise.all([glimpse(page, '[aria-pressed=true]', '播放'), button(page, '播放').click()]);
  await expect(button(page, '播放')).toHaveAttribute('aria-pressed', 'false');
  await expect(page.getByText('播放失败')).toBeHidden();
  // Another tab hands another project over; the next word stays in the one that is shown.
  await page.evaluate((info) => localStorage.setItem('languageInfo', JSON.stringify(info)), {
    ...languageInfo,
    id: 'other',
  });
  // Nor does it say that saving failed when the server has no more room for today.
  const result = { code: 429, reason: 'tooManyUploads', message: 'full' };
  // Refuses just one upload; later ones reach the server, which lets the same recording succeed
  // after the next change of network.
  await page.route('**/api/upload*', (route) => route.fulfill({ status: 429, json: { result } }), {
    times: 1,
  });
  const message = glimpse(page, '.van-toast, .plain-message', '保存').then(() => 'told');
  await button(page, '保存并录下一个').click();
  await record(page, words[1]);
  // Promise.race prefers the first entry that is already settled: had the message appeared by now,
  // 'told' would win, while a pending watch loses to the plain 'silence'.
  expect(await Promise.race([message, 'silence'])).toBe('silence');
  await nextNetwork(page);
  await button(page, '保存录音').click();
  await expect(shownPage(page, 'pages/yinpin/word-list')).toBeVisible();
  await expect(rows.nth(1)).toContainText('已录制');

  await rows.nth(2).click();
  await page.context().setOffline(true);
  await record(page, words[2]);
  await saveAndHear(page, '录音已存在本机');
  await expect(rows.nth(2)).toContainText('待上传');
  // Leaves the app before the network returns, so that the upload has to come from the stored
  // recording after a fresh start and not from the page that made it.
  await page.goto('about:blank');
  await page.context().setOffline(false);
  await page.goto('/#/pages/yinpin/word-list');
  await expect(rows.nth(2)).toContainText('已录制');
  await page.context().close();

  const phone = await openPhone({ ...member.stored, languageInfo });
  await phone.goto('/#/pages/yinpin/word-list');
  await expect(shownPage(phone)).toContainText(/3\/\d+/);
  const { data: recordings } = await ask('getLanguageRecordings', { languageId: data.id });
  // Both sides are sorted because the order in which the recordings reach the server isn't part of
  // the promise.
  expect(recordings.map(({ word }: { word: string }) => word).sort()).toEqual([...words].sort());
  const sound = await fetch(recordings[0].audioUrl);
  // Fetches the stored address itself, to show that real sound arrived and not just an entry in
  // the list.
  expect((await sound.arrayBuffer()).byteLength).toBeGreaterThan(500);
});

test('a word of one’s own is added by the Enter key, but not by the one that ends the typing of pinyin', async ({
  openPhone,
  server,
}) => {
  const { stored } = await startProject(server);
  const page = await openPhone(stored);
  await page.goto('/#/pages/yinpin/word-list');
  await button(page, '添加词汇').click();
  const field = page.getByRole('dialog').getByRole('textbox');
  await field.fill('xishuai');
  // An input method marks the Enter that confirms its text with isComposing or with key code 229.
  // Neither may add 'xishuai'; the plain Enter after the second fill must add the Chinese word.
  for (const mark of [{ isComposing: true }, { keyCode: 229 }]) {
    await field.dispatchEvent('keydown', { key: 'Enter', ...mark });
  }
  await field.fill('大蟋蟀');
  await field.press('Enter');
  await expect(shownPage(page).getByRole('heading', { name: '大蟋蟀', exact: true })).toBeVisible();
});

test('what is recorded is known without a network, and heard again with the next one', async ({
  openPhone,
  server,
}) => {
  const member = await signInMember(server);
  const ask = (action: string, data: object) =>
    member.device.call('languageRecordService', { action, ...data });
  const { data } = await ask('createLanguage', { languageInfo: FORM });
  const sound = ['language-records/a.webm', '\x1aE\xdf\xa3 a sound', 'audio/webm'] as const;
  const audioUrl = await member.device.upload(...sound);
  // The recording is put on the server by direct calls, so this phone has no sound of its own and
  // can know of it only by asking.
  await ask('saveRecording', { languageInfo: data, wordData: { word: '水', audioUrl } });

  const page = await openPhone(member.stored);
  const service = '**/api/call/languageRecordService';
  const told = page.waitForResponse((answer) =>
    Boolean(answer.request().postData()?.includes('getLanguageDetail')),
  );
  await page.goto('/#/pages/yinpin/language-management');
  // The answer has to arrive completely before the service is cut off below, since the count shown
  // afterwards rests on it.
  await (await told).finished();
  await page.route(service, (route) => route.abort());
  await button(page, '继续录制').click();
  await expect(shownPage(page)).toContainText(/1\/\d+/);
  await page.goto('/#/pages/yinpin/recording?word=%E6%B0%B4');
  await expect(shownPage(page).locator('.badge')).toHaveText('已录制');

  await page.goto(`/#/pages/yinpin/language-detail?languageId=${data.id}&word=%E6%B0%B4`);
  await expect(button(page, '重试')).toBeVisible();
  // A failed request must not look like an empty project: the page offers to try again and makes
  // no claim of zero recordings.
  await expect(shownPage(page)).not.toContainText('0 条');
  await page.unroute(service);
  // Removing the route alone tells the page nothing; the online event makes it load the list
  // without a tap on the retry button.
  await page.context().setOffline(true);
  await page.context().setOffline(false);
  await expect(shownPage(page).getByRole('listitem')).toContainText('水');
  await page.context().close();
});

test('the microphone goes off with the screen, and a way back asks first', async ({
  openPhone,
  server,
}) => {
  const member = await signInMember(server);
  const page = await openPhone(member.stored);
  // Wraps getUserMedia before the app's scripts run and keeps the tracks it hands out, so the test
  // can read from readyState whether the microphone is still open. The original is bound to its
  // object, as the browser refuses the call otherwise.
  await page.addInitScript(() => {
    const devices = navigator.mediaDevices;
    const open = devices.getUserMedia.bind(devices);
    const tracks: MediaStreamTrack[] = [];
    Object.assign(window, { tracks });
    devices.getUserMedia = async (wanted) => {
      // The user takes half a second to allow the microphone.
      await new Promise((resolve) => setTimeout(resolve, 500));
      const stream = await open(wanted);
      tracks.push(...stream.getTracks());
      return stream;
    };
  });
  // Lists the state of each track opened in this document, oldest first. Addresses that differ
  // only after the # don't reload it, so the second visit to the recorder adds to the same list.
  const tracks = () =>
    page.evaluate(() =>
      (window as unknown as { tracks: MediaStreamTrack[] }).tracks.map((one) => one.readyState),
    );
  const leave = async (answer: string) => {
    await button(page, '返回').click();
    await page.getByRole('dialog').getByRole('button', { name: answer }).click();
  };

  await page.goto('/#/pages/index/index');
  await expect(shownPage(page, 'pages/index/index')).toBeVisible();
  await page.goto('/#/pages/yinpin/recording?word=%E6%B0%B4&frequency=3');
  await button(page, '开始录音').click();
  await expect(shownPage(page)).toContainText('录音中');
  await leave('取消');
  // Declining to leave must not stop the recording, so the one track is still live.
  expect(await tracks()).toEqual(['live']);
  await leave('确定');
  await expect(shownPage(page, 'pages/index/index')).toBeVisible();
  await expect.poll(tracks).toEqual(['ended']);

  await page.goto('/#/pages/yinpin/recording?word=%E7%81%AB');
  await button(page, '开始录音').click();
  // Leaves during the half second before access is granted. The stream then opens for a screen
  // that is gone, and must be closed all the same.
  await leave('确定');
  // Two entries are needed, so the poll can't succeed before the late stream has really been
  // opened and then ended.
  await expect.poll(tracks).toEqual(['ended', 'ended']);
});

test('a sound falls silent when it is deleted, and when the microphone opens', async ({
  openPhone,
  server,
}) => {
  const page = await openPhone((await signInMember(server)).stored);
  await page.goto(WATER);
  const playing = button(page, '播放');
  const playLongSound = async () => {
    // The wait for the file chooser begins before the click that opens it; otherwise the event
    // could pass unnoticed.
    const choosing = page.waitForEvent('filechooser');
    await button(page, '上传音频').click();
    const file = { name: 'water.wav', mimeType: 'audio/wav', buffer: recording(60) };
    await (await choosing).setFiles(file);
    await playing.click();
    await expect(playing).toHaveAttribute('aria-pressed', 'true');
  };
  await playLongSound();
  await agreeTo(page, '删除录音');
  await expect(playing).toHaveAttribute('aria-pressed', 'false');

  await playLongSound();
  const failure = glimpse(page, '.van-toast, .plain-message', '播放失败').then(() => 'told');
  // Opening the microphone has to stop the sound that plays. That stop is intended, so it must not
  // be reported as a failure to play.
  await record(page, '水');
  await expect(playing).toHaveAttribute('aria-pressed', 'false');
  expect(await Promise.race([failure, 'silence'])).toBe('silence');
});

test('a sound outlives a reload, in its project, and is never called safe when it is not', async ({
  openPhone,
  server,
}) => {
  const member = await signInMember(server);
  const ask = (action: string, data: object) =>
    member.device.call('languageRecordService', { action, userId: member.user.id, ...data });
  const create = async (remark: string) =>
    (await ask('createLanguage', { languageInfo: { ...FORM, remark } })).data.id;
  const [shown, other] = [await create('here'), await create('elsewhere')];
  const handOver = (id: string) =>
    page.evaluate((info) => localStorage.setItem('languageInfo', JSON.stringify(info)), {
      id,
      ...FORM,
    });

  const page = await openPhone(member.stored);
  await page.goto('/#/pages/index/index');
  // Local storage belongs to an origin, which is why a page of the app is opened before the
  // project is handed over.
  await handOver(shown);
  await page.goto('/#/pages/yinpin/word-list');
  const rows = shownPage(page).getByRole('button', { name: /频率/ });
  const word = await rows.first().locator('.word').innerText();
  await rows.first().click();
  const reading = shownPage(page).getByLabel('读音输入');
  await reading.fill('ɕy33');
  await record(page, word);

  // Chooses another project, as another tab would.
  await handOver(other);
  // After the reload the stored project is the other one, yet the sound and its reading must still
  // be there and still belong to the project they were made in.
  await page.reload();
  await expect(shownPage(page)).toContainText('录音完成');
  await expect(reading).toHaveValue('ɕy33');
  // Another address opens over the recorder, which keeps the sound: nobody has to be asked.
  await page.evaluate(() => (location.hash = '/pages/mine/settings'));
  await expect(shownPage(page, 'pages/mine/settings')).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  await button(page, '返回').click();
  await expect(shownPage(page, 'pages/yinpin/recording')).toContainText('录音完成');
  // Makes each write to IndexedDB by put fail as if the disk were full. The replacement lasts
  // until the document is reloaded, so it also covers the saves below.
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('full', 'QuotaExceededError');
    };
  });
  await page.context().setOffline(true);
  // With neither network nor room on the phone, the app must say so and keep the sound playable in
  // memory, from where it can be saved once the network is back.
  await saveAndHear(page, '本机也存不下');
  await expect(button(page, '播放')).toBeEnabled();
  await page.context().setOffline(false);
  await button(page, '保存录音').click();
  await expect(shownPage(page, 'pages/yinpin/word-list')).toBeVisible();

  const saved = async (languageId: string) =>
    (await ask('getLanguageRecordings', { languageId })).data.map(
      ({ word }: { word: string }) => word,
    );
  // The recording lands in the project that was shown when it was made; the one handed over later
  // stays empty.
  expect([await saved(shown), await saved(other)]).toEqual([[word], []]);

  // The other project has the same dialect: its recorder offers the sound, but it isn't recorded there.
  await handOver(other);
  await page.goto(`/#/pages/yinpin/recording?word=${encodeURIComponent(word)}`);
  await expect(reading).toHaveValue('ɕy33');
  await expect(button(page, '播放')).toBeEnabled();
  await expect(shownPage(page).locator('.badge')).toHaveText('待录制');
});

test('a recording whose project is gone can be heard and dropped', async ({
  openPhone,
  server,
}) => {
  const { ask, id, stored } = await startProject(server);
  const page = await openPhone(stored);
  await page.goto('/#/pages/yinpin/language-management');
  // Waits until the project is listed before moving on, as this screen is also where saving leads
  // back to.
  await expect(button(page, '继续录制')).toBeVisible();
  await page.goto('/#/pages/yinpin/recording?word=%E6%B0%B4&frequency=3');
  await record(page, '水');
  await page.context().setOffline(true);
  await saveAndHear(page, '录音已存在本机');
  await expect(shownPage(page, 'pages/yinpin/language-management')).toBeVisible();
  // Deleted through the member's device while the page is offline, so the phone still holds a
  // recording for a project that the server no longer has.
  await ask('deleteLanguage', { languageId: id });
  await page.context().setOffline(false);
  // The list of projects comes with the screen.
  await page.reload();

  const gone = shownPage(page, 'pages/yinpin/language-management').locator('section');
  await expect(gone).toContainText('语言项目已删除');
  // The sound can be short, so the watch for the pressed state runs alongside the click that
  // starts it.
  await Promise.all([
    glimpse(page, 'section [aria-pressed=true]', '水'),
    gone.getByRole('button', { name: '水 ' }).first().click(),
  ]);
  await gone.getByRole('button', { name: '删除 水' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).click();
  await expect(gone).toBeHidden();
});

test('a recording that is deleted on a dead line is gone at once, and doesn’t come back with a network', async ({
  openPhone,
  server,
}) => {
  const { readings, stored } = await startProject(server);
  const recorded = async () => (await readings()).length;
  const page = await openPhone(stored);
  await page.goto(WATER);
  await record(page, '水');
  // Everything arrives, but no answer comes back.
  await page.route(SERVICE, async (route) => void (await route.fetch()));
  await saveAndHear(page, '录音已存在本机');
  await expect.poll(recorded).toBe(1);
  await expect(shownPage(page, 'pages/index/index')).toBeVisible();

  await page.goto(WATER);
  await agreeTo(page, '删除录音');
  await expect(page.getByText('已删除录音')).toBeVisible();
  await expect(button(page, '上传音频')).toBeEnabled();
  // The phone already reports the deletion while the server still has its copy: what the user sees
  // must not depend on an answer that may never come.
  expect(await recorded()).toBe(1);

  await page.unroute(SERVICE);
  // The reload drops the requests left hanging; the deletion that the phone remembers can now go
  // through, and the count falls from 1 to 0.
  await page.reload();
  await expect.poll(recorded).toBe(0);
  await page.goto('/#/pages/yinpin/word-list');
  await expect(shownPage(page)).toContainText(/0\/\d+/);
});

test('a word that is recorded anew while the first is on its way is kept as it was said last', async ({
  openPhone,
  server,
}) => {
  const { readings, stored } = await startProject(server);
  const page = await openPhone(stored);
  // A gate for the requests that save. The Promise callback runs at once, so letPass is already
  // the real resolver when the route is set; once opened, the gate lets later requests straight
  // through.
  let letPass = () => {};
  const passes = new Promise<void>((resolve) => (letPass = resolve));
  await page.route(SERVICE, async (route) => {
    if (route.request().postData()?.includes('saveRecording')) await passes;
    await route.continue();
  });
  const reading = shownPage(page).getByLabel('读音输入');
  for (const said of ['first', 'second']) {
    await page.goto(WATER);
    // The second round finds a recording of the word already there, so it must first agree to
    // record anew.
    if (said === 'second') await agreeTo(page, '重录');
    await reading.fill(said);
    await record(page, '水');
    await saveAndHear(page, '录音已存在本机');
    await expect(shownPage(page, 'pages/index/index')).toBeVisible();
  }
  letPass();
  // The reading tells the two takes apart. The first may arrive before or after the replacement is
  // sent, but just 'second' may be left at the end.
  await expect.poll(readings).toEqual(['second']);
});

test('a recording that arrives after its deletion doesn’t stay', async ({ openPhone, server }) => {
  const { readings, stored } = await startProject(server);
  const page = await openPhone(stored);
  let arrive: (() => Promise<unknown>) | undefined;
  // Holds back the request that saves and keeps a function to deliver it later. The page gets no
  // answer to it, while other actions pass normally.
  await page.route(SERVICE, (route) => {
    if (!route.request().postData()?.includes('saveRecording')) return route.continue();
    arrive = () => route.fetch();
  });
  await page.goto(WATER);
  await record(page, '水');
  await saveAndHear(page, '录音已存在本机');
  await expect(shownPage(page, 'pages/index/index')).toBeVisible();
  await page.goto(WATER);
  await agreeTo(page, '删除录音');
  await expect(page.getByText('已删除录音')).toBeVisible();
  // Set up before the reload, because the reloaded page sends the deletion by itself. Its answer
  // must be complete before the held save is released, or the order under test would not be
  // certain.
  const heard = page.waitForResponse((answer) =>
    Boolean(answer.request().postData()?.includes('deleteRecording')),
  );
  await page.reload();
  await (await heard).finished();
  await arrive!();
  // The late save has put the recording back on the server, although the deletion was already
  // answered.
  expect(await readings()).toHaveLength(1);
  // The phone must not have forgotten the deletion after its first answer; with the next network
  // it is sent again and clears the late arrival.
  await nextNetwork(page);
  await expect.poll(readings).toEqual([]);
});

test('deleting a recording also deletes the one that it replaced, whatever a proxy answers', async ({
  openPhone,
  server,
}) => {
  const { readings, stored } = await startProject(server);
  const page = await openPhone(stored);
  await page.goto(WATER);
  await record(page, '水');
  await button(page, '保存录音').click();
  await expect(shownPage(page, 'pages/index/index')).toBeVisible();
  expect(await readings()).toHaveLength(1);

  await page.goto(WATER);
  await expect(button(page, '播放')).toBeEnabled();
  // From here the replacement exists only on the phone, while the first recording is still on the
  // server. Deleting the word has to remove both.
  await page.context().setOffline(true);
  await agreeTo(page, '重录');
  await record(page, '水');
  await saveAndHear(page, '录音已存在本机');
  await expect(shownPage(page, 'pages/index/index')).toBeVisible();
  await page.goto(WATER);
  await agreeTo(page, '删除录音');
  await expect(page.getByText('已删除录音')).toBeVisible();

  const refused = page.waitForResponse(SERVICE);
  // Answers in place of the server with a 413 and a page of HTML. That says nothing about the
  // deletion, so the phone must keep it for later.
  await page.route('**/api/**', (route) => route.fulfill({ status: 413, body: '<h1>no</h1>' }));
  await page.context().setOffline(false);
  await (await refused).finished();
  await page.unroute('**/api/**');
  // The proxy's answer has been received, yet the server still has the first recording; only the
  // round after the route is removed may bring the list down to nothing.
  expect(await readings()).toHaveLength(1);
  await nextNetwork(page);
  await expect.poll(readings).toEqual([]);
});

test('a restarted app knows far from any network what is recorded, and what is to be recorded anew', async ({
  openPhone,
  server,
}) => {
  const member = await signInMember(server);
  const ask = (action: string, data: object) =>
    member.device.call('languageRecordService', { action, userId: member.user.id, ...data });
  await ask('createLanguage', { languageInfo: FORM });
  const page = await openPhone(member.stored);
  await page.goto('/#/pages/yinpin/language-management');
  await button(page, '继续录制').click();
  const rows = shownPage(page, 'pages/yinpin/word-list').getByRole('button', { name: /频率/ });
  await expect(rows).toHaveCount(50);
  const words = await rows.locator('.word').allInnerTexts();

  await rows.first().click();
  await record(page, words[0]!);
  await button(page, '保存录音').click();
  await expect(rows.first()).toContainText('已录制');

  // Somebody who leaves a recording on purpose isn't asked whether it was cut off.
  const leave = async () => {
    await button(page, '返回').click();
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
  };
  // An abandoned recording, first unfinished and then finished but unsaved, must leave nothing
  // behind: each new visit to this row starts from an empty recorder.
  await rows.nth(1).click();
  await button(page, '开始录音').click();
  await expect(shownPage(page)).toContainText('录音中');
  await leave();
  await rows.nth(1).click();
  await record(page, words[1]!);
  await leave();

  // The phone has nothing left of this recording, so the server is asked.
  const asked = page.waitForRequest((request) =>
    Boolean(request.postData()?.includes('getWordRecording')),
  );
  await rows.nth(1).click();
  await asked;
  await record(page, words[1]!);
  // A 415 with a reason in the expected form is a true refusal by the server, so the word is
  // marked as failed and not left waiting.
  await page.route('**/api/upload?*', (route) =>
    route.fulfill({ status: 415, json: { result: { reason: 'fileTypeUnsupported' } } }),
  );
  await button(page, '保存录音').click();
  await expect(shownPage(page, 'pages/yinpin/recording')).toContainText('✗ 失败');
  await button(page, '返回').click();
  await expect(rows.nth(1)).toContainText('✗ 失败');

  // A refusal that arrives while the next word is open names the word that it is about.
  await page.unroute('**/api/upload?*');
  // Holds the refusal of the third word until the fourth is on the screen. The message must then
  // name words[2], although words[3] is the one being shown.
  await page.route('**/api/upload?*', async (route) => {
    await expect(
      shownPage(page).getByRole('heading', { name: words[3]!, exact: true }),
    ).toBeVisible();
    await route.fulfill({ status: 415, json: { result: { reason: 'fileTypeUnsupported' } } });
  });
  await rows.nth(2).click();
  await record(page, words[2]!);
  await Promise.all([
    glimpse(page, '.van-toast, .plain-message', `${words[2]}: 保存失败: 不支持的文件类型`),
    button(page, '保存并录下一个').click(),
  ]);
  await button(page, '返回').click();
  // The filter counts the two refused words, the second and the third; slice(1, 3) picks exactly
  // these from the full list.
  await button(page, '✗ 失败 2').click();
  await expect(rows.locator('.word')).toHaveText(words.slice(1, 3));
  await button(page, '全部').click();

  // Cuts off the service but not the app's own files, so the page can start again and has to
  // rebuild its marks from what the phone has kept. Just the first word counts as recorded, hence
  // 1.
  await page.route('**/api/**', (route) => route.abort());
  await page.reload();
  await expect(shownPage(page)).toContainText(/1\/\d+/);
  await expect(rows.first()).toContainText('已录制');
  await expect(rows.nth(1)).toContainText('✗ 失败');
  await page.goBack();
  await expect(shownPage(page).getByRole('listitem')).toContainText('已录制1个单词');
});

test('a recording that is too large for a proxy holds up no other, and a proxy’s pages refuse none', async ({
  openPhone,
  server,
}) => {
  const { stored } = await startProject(server);
  const page = await openPhone(stored);
  await page.goto('/#/pages/yinpin/word-list');
  const rows = shownPage(page, 'pages/yinpin/word-list').getByRole('button', { name: /频率/ });
  await expect(rows).toHaveCount(50);
  const words = await rows.locator('.word').allInnerTexts();
  await rows.first().click();
  await page.context().setOffline(true);
  // Saving the first two moves on to the next word each time, so the third is already open after
  // the loop and is saved on its own.
  for (const word of words.slice(0, 2)) {
    await record(page, word);
    await button(page, '保存并录下一个').click();
  }
  await record(page, words[2]!);
  await saveAndHear(page, '录音已存在本机');

  const html = { contentType: 'text/html', body: '<h1>Welcome to our hotel</h1>' };
  let isHotel = true;
  let uploads = 0;
  await page.route('**/api/**', (route) => {
    if (isHotel) return route.fulfill({ status: 200, ...html });
    // The counter starts only when the hotel's page is gone, because the line above returns first.
    // Upload 1 passes, upload 2 gets the 413, and upload 3 and the later retry pass.
    const isTooLarge = route.request().url().includes('/api/upload?') && ++uploads === 2;
    return isTooLarge ? route.fulfill({ status: 413, ...html }) : route.continue();
  });
  // Starting at Infinity makes the difference below negative without end, so the poll can't
  // succeed before at least one upload has been answered.
  let lastAnswer = Infinity;
  page.on('requestfinished', (request) => {
    if (request.url().includes('/api/upload?')) lastAnswer = Date.now();
  });
  await nextNetwork(page);
  // A new network begins no round while another is under way: it must come after the last one.
  await expect.poll(() => Date.now() - lastAnswer).toBeGreaterThan(1000);
  // A status of 200 with a page of HTML counts neither as saved nor as refused: all three words go
  // on waiting.
  for (const place of [0, 1, 2]) await expect(rows.nth(place)).toContainText('待上传');

  isHotel = false;
  await nextNetwork(page);
  const marked = (mark: string) => rows.filter({ hasText: mark });
  // One word fails and the other two still get through, which shows that the refused upload
  // doesn't block those behind it. Which word fails is left open, so the rows are found by their
  // mark.
  await expect(marked('✗ 失败')).toHaveCount(1);
  await expect(marked('已录制')).toHaveCount(2);

  await marked('✗ 失败').click();
  await expect(shownPage(page)).toContainText('保存失败: 内容过大');
  // Saving by hand tries the failed recording again; this is the fourth upload, which the route
  // lets pass.
  await button(page, '保存录音').click();
  await expect(marked('已录制')).toHaveCount(3);
});
