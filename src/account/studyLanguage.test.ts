// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest';
import { LANGUAGES } from '@/languages';
import { storage } from '@/platform/storage';
import { answered, calls, lost } from '@/platform/testing';
import { keepProfile, startSession } from '@/session/session';
import { silentRefreshToken } from '@/session/tokenCheck';
import { getUserInfo } from '@/session/user';
import { FIRST_LANGUAGES } from './firstLanguages';
import { askAccount, chooseStudyLanguage, followPreference } from './studyLanguage';

// Just callFunction is replaced; the rest of the module stays real.
vi.mock('@/platform/cloud', async (load) => ({ ...(await load<object>()), callFunction: vi.fn() }));
vi.mock('@/runtime', () => ({}));

const anna = { _id: 'a', id: 'anna', languagePreference: 'hakka' };
const bo = { _id: 'b', id: 'bo', languagePreference: 'dulong' };

/** Anna's language on the server, whether choices reach it, and what its answers wait for. */
let there: string;
let isReached: boolean;
let line: Promise<void>;
/** How often the server was asked for Anna's record. */
let asked = 0;

beforeEach(() => {
  there = 'hakka';
  isReached = true;
  line = Promise.resolve();
  // Plays the server: a saved language goes into `there`, and every other action counts in `asked`
  // and gets Anna's record.
  calls.mockImplementation(async (name, { action, language }) => {
    if (action === 'saveLanguagePreference') {
      if (!isReached) return lost;
      there = String(language);
    } else asked++;
    // The record is made before the wait, so a delayed answer keeps the language that was stored
    // when the request came.
    const record = { ...anna, languagePreference: there };
    await line;
    const data = name === 'refreshToken' ? { token: 'renewed', userInfo: record } : record;
    return answered({ data });
  });
  // Anna's session starts last, which makes her the current user in each test.
  startSession(bo, 'b');
  startSession(anna, 'a');
});

/**
 * The language is kept in two places on the device, and both have to agree.
 */
const shown = () => [storage.get('currentLanguage'), getUserInfo()?.languagePreference];
/**
 * A choice is sent in the background, so its arrival has to be waited for.
 */
const sent = (language: string) => vi.waitFor(() => expect(there).toBe(language));

async function loadProfile() {
  const user = getUserInfo();
  keepProfile(user, (await askAccount('getProfile')).data!);
}
const signIn = async () => startSession(anna, 'again');
const switchThereAndBack = async () => {
  startSession(bo, 'b');
  // Anna's unsent choice must not leak into Bo's account.
  expect(shown()).toEqual(['dulong', 'dulong']);
  startSession(anna, 'again');
};

it.each([loadProfile, followPreference, silentRefreshToken, signIn, switchThereAndBack])(
  'a choice that wasn’t sent yet is not replaced by the server’s: %o',
  async (bringTheServers) => {
    isReached = false;
    await chooseStudyLanguage('yueyu');
    await bringTheServers();
    expect(shown()).toEqual(['yueyu', 'yueyu']);
    // Once the server has a choice, another device may change it.
    isReached = true;
    await chooseStudyLanguage('nushu');
    await sent('nushu');
    there = 'zangyu';
    // The choice may still be waiting for a moment after the server has stored it, and until then
    // it wins over "zangyu". Hence the repeated loading.
    await vi.waitFor(async () => {
      await loadProfile();
      expect(shown()).toEqual(['zangyu', 'zangyu']);
    });
  },
);

it.each([
  ['made', loadProfile],
  ['sent', loadProfile],
  ['sent', silentRefreshToken],
])('a choice %s while an answer is on its way is not replaced by it: %o', async (...row) => {
  const [happens, bringTheServers] = row;
  // "made" means that the first choice falls into the wait; "sent" means that it was made earlier
  // without a connection and gets through during the wait.
  isReached = happens === 'made';
  if (!isReached) await chooseStudyLanguage('yueyu');
  let arrive = () => {};
  line = new Promise((resolve) => (arrive = resolve));
  const before = asked;
  const bringing = bringTheServers();
  // By now the request has its record with "hakka" and is held by the old promise. The new `line`
  // lets the choice pass it.
  await vi.waitFor(() => expect(asked).toBe(before + 1));
  line = Promise.resolve();
  isReached = true;
  await chooseStudyLanguage('yueyu');
  await sent('yueyu');
  // Gives the outbox a turn to finish with the sent choice, so the late answer meets no waiting
  // letter.
  await new Promise((resolve) => setTimeout(resolve));
  arrive();
  await bringing;
  expect(shown()).toEqual(['yueyu', 'yueyu']);
});

it('a new user is offered study languages only', () => {
  // Comparing the filtered list with an empty one makes a failure name the unknown codes.
  expect(FIRST_LANGUAGES.filter((code) => !(code in LANGUAGES))).toEqual([]);
});
