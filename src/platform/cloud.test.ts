import { expect, it, vi } from 'vitest';
import { bus } from './bus';
import { callFunction, explainRefusals, isRefusal, sendFile } from './cloud';
import { http } from './http';

explainRefusals((reason) => `refused: ${reason}`);
const sessionRefused = vi.fn();
bus.on('sessionRefused', sessionRefused);

const ended = { code: 401, reason: 'sessionExpired', message: '登录已过期' };
const large = { code: 413, reason: 'fileTooLarge', message: '文件过大' };

it.each([
  ['our server', 413, { result: large }, true],
  ['our server, for a session that has ended', 401, { result: ended }, true],
  ['a proxy that takes nothing so large', 413, null, true],
  ['a network’s sign-in page', 200, null, false],
  ['a network that asks who is there', 401, null, false],
  ['a proxy under repair', 502, { error: 'Bad Gateway' }, false],
  ['nobody', 0, null, false],
])('an answer of %s counts as a refusal only if it is one', async (_, status, body, isRefused) => {
  sessionRefused.mockClear();
  vi.spyOn(http, 'post').mockResolvedValue({ status, body });
  const reason = body && 'result' in body ? body.result?.reason : undefined;
  const told = {
    status,
    failed: !reason,
    ...(reason && { reason, message: `refused: ${reason}` }),
  };
  const upload = await sendFile('chat/a.png', new Blob());
  const call = await callFunction('getUserLevelProgress', {});
  expect(upload).toMatchObject({ address: null, ...told });
  expect(call).toMatchObject({ ok: false, ...told });
  expect([isRefusal(upload), isRefusal(call)]).toEqual([isRefused, isRefused]);
  expect(sessionRefused).toHaveBeenCalledTimes(reason === 'sessionExpired' ? 2 : 0);
});
