/*
 * Checks when a word page offers its sound, which voice it takes, and how playing starts and
 * stops. Words travel to the page in its address, and the aria-pressed state of the button and the
 * sounding class tell what is being played. The first test uses the server's real speech; others
 * put their own answers in its place, to fix the length of a sound or to bring about a failure.
 * Such routes have to stand before the step that sends the request.
 */
import type { Page } from '@playwright/test';
import { TestDevice } from '../server/testDevice';
import { recording } from './device';
import { expect, shownPage, test } from './fixtures';

/**
 * The word is encoded as JSON because it may hold quotes, signs such as & or letters of any
 * script, which would otherwise break the query.
 */
const address = (route: string, word: object) =>
  `/#/pages/wordDetail/${route}?data=${encodeURIComponent(JSON.stringify(word))}`;

/**
 * Answers in the place of the speech service, which a busy machine keeps waiting for longer than the app does:
 * "你好" sounds for a second, all else for a minute.
 */
async function speakAtOnce(page: Page, service: string) {
  await page.route('**/spoken-*.wav', (route) => {
    const seconds = route.request().url().includes('spoken-short') ? 1 : 60;
    return route.fulfill({ contentType: 'audio/wav', body: recording(seconds) });
  });
  await page.route(`**/api/call/${service}`, (route) => {
    // The quotes belong to the search: only a request whose whole text is 你好 gets the short sound,
    // not a longer sentence that contains it.
    const isShort = route.request().postData()?.includes('"你好"');
    const audioUrl = isShort ? '/spoken-short.wav' : '/spoken-long.wav';
    return route.fulfill({ json: { result: { code: 0, audioUrl } } });
  });
}

test('a word is heard, stopped and read aloud with its meaning', async ({ page, server }) => {
  const sound = () => shownPage(page).getByRole('button', { name: '发音' });
  // The server keeps what it has spoken: the app waits for it only some seconds.
  expect(await new TestDevice(server).call('hannomTTS', { text: 'hai' })).toMatchObject({
    code: 0,
  });
  await page.goto(address('hannom', { word: '𠄩', pinyin: 'hai', meaning: '二' }));
  // Waiting begins before the tap, since the answer may come before the next line runs.
  const spoken = page.waitForResponse(/\/api\/files\/speech\//);
  await sound().click();
  expect((await spoken).ok()).toBe(true);
  await expect(sound()).toHaveAttribute('aria-pressed', 'true');
  await sound().click();
  await expect(sound()).toHaveAttribute('aria-pressed', 'false');

  await page.goto(address('yueyu', { word: '你好', meaning: '见面讲嘅话' }));
  // The meaning doesn't contain 你好, so this catches the request for the word itself and shows
  // which service was asked.
  const asked = page.waitForRequest((request) => !!request.postData()?.includes('你好'));
  await sound().click();
  expect((await asked).url()).toContain('yueyuTTS');
  // The reading takes over from the single sound: that button must be released while the section
  // being read is marked. The mark goes away by itself at the end, for which real speech needs the
  // longer timeout.
  await shownPage(page).getByRole('button', { name: '朗读' }).click();
  await expect(sound()).toHaveAttribute('aria-pressed', 'false');
  await expect(shownPage(page).locator('.section.sounding')).toContainText('见面讲嘅话');
  await expect(shownPage(page).locator('.sounding')).toHaveCount(0, { timeout: 20_000 });
});

test('Cantonese is read by the phone’s Cantonese voice, not by the Vietnamese one', async ({
  page,
}) => {
  // Runs before the page's own scripts, so the app finds these voices from the start. The
  // Vietnamese one comes first, so taking simply the first voice would fail.
  await page.addInitScript(() => {
    const voices = ['vi-VN', 'zh-HK'].map((lang) => ({ lang, localService: true }));
    const speak = ({ lang }: { lang: string }) => (document.title = `spoken: ${lang}`);
    const value = { getVoices: () => voices, speak, cancel: () => {} };
    // speechSynthesis is read-only on window and a plain assignment would have no effect. The
    // utterance is replaced as well, because the browser's own class refuses a voice that is a
    // mere object.
    Object.defineProperty(window, 'speechSynthesis', { value });
    Object.assign(window, { SpeechSynthesisUtterance: class {} });
  });
  await page.goto(address('yueyu', { word: '你好', meaning: '见面讲嘅话' }));
  await shownPage(page).getByRole('button', { name: '发音' }).click();
  await expect(page).toHaveTitle('spoken: zh-HK');
});

test('a long reading ends with a second tap, also where a single sound begins anew', async ({
  page,
}) => {
  // The meaning runs to 72 characters and its sound to a minute, so silence after the second tap
  // comes from the tap and not from the end of the reading.
  await speakAtOnce(page, 'yueyuTTS');
  await page.goto(address('yueyu', { word: '你好', meaning: '见面讲嘅话，'.repeat(12) }));
  const reading = shownPage(page).getByRole('button', { name: '朗读' });
  await reading.click();
  await expect(shownPage(page).locator('.section.sounding')).toBeVisible();
  await reading.click();
  await expect(reading).toHaveAttribute('aria-pressed', 'false');
  await expect(shownPage(page).locator('.sounding')).toHaveCount(0);
});

test('a word is heard although its first syllable has no recording', async ({ page }) => {
  // Only the second syllable gets an answer here. Its body is empty, which is enough because the
  // test looks for the button and plays nothing.
  await page.route(/_zen\.wav$/, (route) => route.fulfill({ contentType: 'audio/wav' }));
  await page.goto(address('suzhouhua', { word: '先生', pinyin: 'si、zen', meaning: '老师' }));
  await expect(shownPage(page).getByRole('button', { name: '发音' })).toBeVisible();
});

test('a missing voice or recording isn’t offered', async ({ page }) => {
  // The page asks for the voice on opening, without a tap, so the listener has to be there before
  // the address is.
  const asked = page.waitForResponse(/zangyuTTS/);
  await page.goto(address('zangyu', { word: 'བོད', definition: '藏' }));
  expect(await (await asked).json()).toMatchObject({ result: { reason: 'noVoice' } });
  await expect(shownPage(page).getByRole('button', { name: '发音' })).toHaveCount(0);
  await page.goto(address('xibumiaoyu', { word: 'nyob zoo', meaning: '你好' }));
  // Waits for the meaning first: a count of zero would also hold on a page that hasn't drawn
  // anything yet.
  await expect(shownPage(page).locator('.section')).toContainText('你好');
  await expect(shownPage(page).getByRole('button', { name: '发音' })).toHaveCount(0);
});

test('a voice is still offered after a failed answer', async ({ page }) => {
  // The call itself succeeds and the failure stands in its result. Unlike noVoice above, this says
  // nothing lasting about the language, so the button stays.
  await page.route('**/api/call/hannomTTS', (route) =>
    route.fulfill({ json: { result: { code: 503, reason: 'speechFailed' } } }),
  );
  await page.goto(address('hannom', { word: '𠄩', pinyin: 'hai', meaning: '二' }));
  const sound = shownPage(page).getByRole('button', { name: '发音' });
  await expect(sound).toBeVisible();
  // Routes added later are tried first, so this one replaces the failing answer. As hai isn't the
  // short word, its sound lasts a minute and the pressed state can be seen.
  await speakAtOnce(page, 'hannomTTS');
  await sound.click();
  await expect(sound).toHaveAttribute('aria-pressed', 'true');
});

test('a long text is read aloud in parts that the server takes', async ({ page }) => {
  const samples = Buffer.alloc(800);
  const header = Buffer.from(
    'UklGRkQDAABXQVZFZm10IBAAAAABAAEAQB8AAEAfAAABAAgAZGF0YSADAAA=',
    'base64',
  );
  // The sound travels inside the answer, so no further request for a file is needed.
  const audioUrl = `data:audio/wav;base64,${Buffer.concat([header, samples]).toString('base64')}`;
  const said: string[] = [];
  await page.route('**/api/call/hannomTTS', async (route) => {
    said.push(JSON.stringify(route.request().postDataJSON()));
    await route.fulfill({ json: { result: { code: 0, audioUrl } } });
  });
  // Nine characters 40 times make 359 after trimming. A request must stay below 250 with its JSON
  // around it, so one can't hold the text and two have to be sent. The count takes only requests
  // that contain hai.
  const pinyin = 'hai mươi '.repeat(40).trim();
  await page.goto(address('hannom', { word: '𠄩', pinyin, meaning: '二' }));
  await shownPage(page).getByRole('button', { name: '发音' }).click();
  await expect.poll(() => said.filter((text) => text.includes('hai')).length).toBe(2);
  expect(said.every((text) => text.length < 250)).toBe(true);
});

test('an archive that only lets its recordings be played is heard, until a second tap', async ({
  page,
}) => {
  // Lets through only what an audio element asks for and breaks off a fetch of the same file. An
  // app that loads the bytes itself would stay silent here.
  await page.route('**/mensore-*.wav', (route) =>
    route.request().resourceType() === 'media'
      ? route.fulfill({ contentType: 'audio/wav', body: recording(20) })
      : route.abort(),
  );
  const audioUrls = ['sound://mensore-1.wav', 'sound://mensore-2.wav'];
  await page.goto(address('liuqiuyu', { word: 'めんそーれー', meaning: '欢迎', audioUrls }));
  const sound = shownPage(page).getByRole('button', { name: '发音' });
  await sound.click();
  await expect(sound).toHaveAttribute('aria-pressed', 'true');
  await sound.click();
  await expect(sound).toHaveAttribute('aria-pressed', 'false');
});
