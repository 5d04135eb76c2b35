// @vitest-environment jsdom
import { expect, it, vi } from 'vitest';
import { initLanguage, setLanguage } from '@/i18n';
import { bus } from '@/platform/bus';
import { callCaptcha, callFunction } from '@/platform/cloud';
import { http } from '@/platform/http';
import { initCloudInterceptor } from './cloud-config';
import { answerIn, fateOf } from './fate';
import { setToken } from './user';

await initLanguage();
// Must run before the first call, since it registers both the headers and the translation of
// refusals that the tests below rely on.
initCloudInterceptor();

const call = { action: 'logout' } as const;
/**
 * Answers every post with status 200, so a refusal lies in the body alone. The spy is returned so
 * that a test can read the headers.
 */
const answer = (body: object) => vi.spyOn(http, 'post').mockResolvedValue({ status: 200, body });

it.each([
  ['en', 'The picture code is wrong', 'Next time: 2026-02-01'],
  ['ja', '画像の文字が違います', '次に変更できる日: 2026-02-01'],
  ['ko', '보안 문자가 올바르지 않습니다', '다음 변경 가능일: 2026-02-01'],
])('a refusal is told in %s', async (language, captcha, date) => {
  await setLanguage(language);
  answer({ errCode: 1, errMsg: '验证码错误', reason: 'captchaWrong' });
  expect(await callCaptcha('verify', {})).toMatchObject({ errMsg: captcha });

  const values = { date: '2026-02-01' };
  const texts = { message: '下次', msg: '下次' };
  answer({ result: { code: 403, reason: 'idChangedLately', values, ...texts } });
  const { message, msg } = await callFunction('userService', call);
  expect(message).toContain(date);
  expect(msg).toBe(message);
});

it('a stored refusal is told in the language that is chosen by then', async () => {
  // This reason is one of those for good, so the fate keeps the reason and drops the Chinese
  // message. That is why the language set afterwards decides the words.
  const kept = fateOf({ status: 200, reason: 'fileTooLarge', message: '文件过大' });
  await setLanguage('en');
  expect(answerIn(kept)).toBe('The file is too large');
  expect(answerIn({ never: 'words that an earlier version has kept' })).toContain('earlier');
});

it('a reason that this app doesn’t know yet is told in the server’s words', async () => {
  // No text exists for this reason, so `refusalText` gives "" and the server's message stays.
  answer({ result: { code: 400, reason: 'invented', message: 'its own words' } });
  expect(await callFunction('userService', call)).toMatchObject({ message: 'its own words' });
});

it('a call for another session sends that one’s token, and its refusal doesn’t end the current one', async () => {
  setToken('current');
  const refused = vi.fn();
  bus.on('sessionRefused', refused);
  const post = answer({ result: { code: 401, reason: 'sessionExpired' } });
  // Spying on a method that is already spied on gives the same spy, with the calls of earlier
  // tests, which would spoil the list of tokens.
  post.mockClear();
  // A token given here takes the place of the default, so `getToken` isn't asked.
  await callFunction('userService', call, { token: 'saved' });
  expect(refused).not.toHaveBeenCalled();
  await callFunction('userService', call);
  expect(refused).toHaveBeenCalledOnce();
  const tokens = post.mock.calls.map(([, , headers]) => headers['X-Session-Token']);
  expect(tokens).toEqual(['saved', 'current']);
});
