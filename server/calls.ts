import type { FastifyInstance, FastifyRequest } from 'fastify';
import { toRefusal } from './answer';
import { countAttempt, networkOf } from './accounts/limits';
import type { Backend } from './backend';
import { chooseAction, isAction, readCaller, type CloudFunction } from './dispatch';
import { functions } from './functions';
import { captcha } from './functions/captcha';
import { MINUTE } from './time';

export const LARGEST_CALL = 64 * 1024;

/** How long a function's calls may be, and whether long ones need no account. */
function sizeOf(called: CloudFunction): { bodyLimit: number; isOpen: boolean } {
  const actions = isAction(called) ? [called] : Object.values(called);
  const long = actions.filter(({ largest = 0 }) => largest > LARGEST_CALL);
  return {
    bodyLimit: Math.max(LARGEST_CALL, ...long.map(({ largest = 0 }) => largest)),
    isOpen: long.some(({ who }) => who === 'everyone'),
  };
}

/** So many bytes a function takes from one address in a minute. */
const MOST_BYTES = 120_000_000;

/** A long call costs memory and time: where anyone may send one, it is counted before it is read. */
const countLongCalls =
  (backend: Backend, name: string, bodyLimit: number) => async (request: FastifyRequest) => {
    const { 'content-length': length = Infinity } = request.headers;
    if (Number(length) <= LARGEST_CALL) return;
    const key = `long call ${name} ${networkOf(request.ip)}`;
    const most = Math.round(MOST_BYTES / bodyLimit);
    await countAttempt(backend, [{ key, most, within: MINUTE }]);
  };

/**
 * The cloud functions and the image captcha. A function's refusal is an answer like any other; a
 * call that reaches no function fails with an HTTP status too.
 */
export function serveCalls(app: FastifyInstance, backend: Backend): void {
  for (const [name, called] of Object.entries(functions)) {
    const { bodyLimit, isOpen } = sizeOf(called);
    const onRequest = isOpen ? countLongCalls(backend, name, bodyLimit) : [];
    app.post(`/api/call/${name}`, { bodyLimit, onRequest }, async (request) => {
      const caller = readCaller(backend, request);
      const chosen = chooseAction(called, request.body);
      const result = await chosen
        .run(request.body, caller)
        .catch((error: Error) => toRefusal(error).answer);
      return { result };
    });
  }

  app.post<{ Params: { action: string } }>('/api/captcha/:action', (request) =>
    chooseAction(captcha, request.params).run(request.body, readCaller(backend, request)),
  );
}
