import { vi } from 'vitest';
import { callFunction, type CallResult } from './cloud';

/** `callFunction` in tests that mock it: one answer may serve any function. */
export const calls = vi.mocked(
  callFunction as unknown as (
    name: string,
    data: Record<string, unknown>,
  ) => Promise<CallResult<{ data?: unknown }>>,
);

/** The server's answer to a call. */
export const answered = <Fields extends object>(fields: Fields) => ({
  ok: true,
  failed: false,
  code: 0,
  status: 200,
  ...fields,
});

/** The result of a call without a network. */
export const lost = { ok: false, failed: true, code: -1, status: 0 };
