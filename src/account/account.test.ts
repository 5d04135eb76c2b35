// @vitest-environment jsdom
import { describe, expect, it } from 'vitest';
import { effectScope, ref } from 'vue';
import { initLanguage } from '@/i18n';
import { answered, lost } from '@/platform/testing';
import { isWellFormed, sendingFailure, useCodeSender } from '@/utils/useCodeSender';
import { ageText, localTime } from './dates';
import { shouldRefreshProfile, verdictOn } from './profile';
import { refusalDialog } from './signIn';

// The stored value is JSON, hence the quotes inside the quotes. It must be there before
// initLanguage runs, since the tests below expect Chinese texts.
localStorage.setItem('app_language', '"zh-CN"');
await initLanguage();

describe('a refused sign-in', () => {
  const active = { deleteRequestActive: true, daysRemaining: 3 };
  const expired = { deleteRequestExpired: true };

  // An active request without a day count is told as 0 days. For an expired one, again picks the
  // second, confirming question. A refusal with neither flag is a ban, whose dialog has no cancel
  // text.
  it.each([
    [active, false, '注销申请提示', '账号将在3天后自动注销', '取消'],
    [{ deleteRequestActive: true }, false, '注销申请提示', '账号将在0天后', '取消'],
    [expired, false, '注销申请已过期', '您的注销申请已过期', '取消'],
    [expired, true, '注销申请提示', '请再次确认取消注销申请', '取消'],
    [{}, false, '账号异常', '您已被禁止登录', undefined],
  ])('%o, again: %s, is told as "%s"', (refusal, again, title, content, cancelText) => {
    const dialog = refusalDialog(refusal, undefined, again);
    expect(dialog).toMatchObject({ title });
    expect(dialog.content).toContain(content);
    expect(dialog.cancelText).toBe(cancelText);
    expect(refusalDialog(refusal, 'the server’s own text', again).content).toBe(
      'the server’s own text',
    );
  });
});

// The answer's msg goes before its message, and the caller's own text comes last. One known msg is
// replaced by advice to contact the developer.
it.each([
  [lost, 'no answer'],
  [answered({ msg: 'first', message: 'second' }), 'first'],
  [answered({ message: 'second' }), 'second'],
  [answered({ code: 500 }), 'refused'],
  [answered({ msg: '短信余额不足' }), '请和开发者联系'],
])('a code that was not sent, %o, is told as "%s"', (answer, text) => {
  const texts = { sent: '', refused: 'refused', unanswered: 'no answer' };
  expect(sendingFailure(answer, texts)).toBe(text);
});

// An end in the past gives 0, not a negative count. So does one 86,400 seconds ahead, which would
// otherwise mean a wait of a day.
it.each([
  ['in half a minute', 30, 30],
  ['a while ago', -5, 0],
  ['tomorrow, by a clock that was put back', 86_400, 0],
])('a pause that ends %s leaves the right wait', (_, seconds, wait) => {
  const scope = effectScope();
  const end = ref(Date.now() + seconds * 1000);
  const texts = () => ({ sent: '', refused: '', unanswered: '' });
  expect(scope.run(() => useCodeSender({ texts, end }))?.count.value).toBe(wait);
  scope.stop();
});

it.each([
  ['phone', '13800000001', true],
  ['phone', '23800000001', false],
  ['phone', '1380000000', false],
  ['email', 'a@b.c', true],
  ['email', 'a@b', false],
  ['email', 'a@b.', false],
  ['email', 'a@@b.c', false],
  ['email', 'a b@c.d', false],
] as const)('the %s address "%s" is well formed: %s', (channel, address, right) =>
  expect(isWellFormed(channel, address)).toBe(right),
);

describe('the profile', () => {
  const now = 10_000_000;
  const ago = (loaded: number, stored = loaded) => ({ loaded: now - loaded, stored: now - stored });

  // A changed profile waits until it is 30 seconds old: at 30,000 ms it is due, at 29,999 not. A
  // stored time of 0 makes a profile due even if it was loaded only a minute ago.
  it.each([
    ['fresh', { ...ago(60_000), isStale: false }, false],
    ['old', { ...ago(900_001), isStale: false }, true],
    ['changed', { ...ago(30_000), isStale: true }, true],
    ['changed, but only just loaded', { ...ago(29_999), isStale: true }, false],
    ['marked by another screen', { loaded: now - 60_000, stored: 0, isStale: false }, true],
    ['from a clock that was ahead', { ...ago(-1), isStale: false }, true],
    ['never loaded', { loaded: 0, stored: 0, isStale: false }, true],
  ])('that is %s, %o, is loaded again: %s', (_, age, due) =>
    expect(shouldRefreshProfile(age, now)).toBe(due),
  );

  // The counter known here is 2, and only a higher one means a sign-in elsewhere. On unknown,
  // checkProfile leaves the session as it is, so a server fault signs nobody out.
  it.each([
    ['a record with the known counter', answered({ data: { forceLogoutVersion: 2 } }), 'good'],
    ['a record with a lower counter', answered({ data: { forceLogoutVersion: 1 } }), 'good'],
    ['a higher counter', answered({ data: { forceLogoutVersion: 3 } }), 'elsewhere'],
    ['a ban', answered({ code: 403 }), 'banned'],
    ['an unknown session', answered({ code: 401 }), 'expired'],
    ['a fault of the server', answered({ code: 500 }), 'unknown'],
    ['no answer', lost, 'unknown'],
  ])('%s, %o, means for the session: %s', (_, answer, verdict) =>
    expect(verdictOn(answer, 2)).toBe(verdict),
  );
});

// Month 11 is December. On the birthday itself 2026 - 1990 gives 36; for a birth one day later, a
// year is taken off. For 2027 the result is -1, which counts as invalid.
it.each([
  ['1990-12-22', '36岁'],
  ['1990-12-23', '35岁'],
  ['2027-01-01', '无效年龄'],
  ['soon', '无效日期'],
])('somebody born on %s is %s', (birthDate, text) =>
  expect(ageText(birthDate, new Date(2026, 11, 22))).toBe(text),
);

// The time is built from local parts and stored in UTC, so the expected text holds whatever the
// time zone.
it('a stored time is shown in local time; a text that is no time stays as it is', () => {
  expect(localTime(new Date(2026, 0, 2, 3, 4, 5).toISOString())).toBe('2026/01/02 03:04:05');
  expect(localTime('yesterday')).toBe('yesterday');
});
