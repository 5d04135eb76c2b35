import type { FastifyInstance } from 'fastify';
import { toRefusal, type Answer } from './answer';
import type { Backend } from './backend';
import { chooseAction, readCaller, type CallRequest, type CloudFunction } from './dispatch';
import { functions } from './functions';
import { captcha } from './functions/captcha';
import { sentInParts } from './inParts';
import { LARGEST_CALL, limitCalls } from './longCalls/admission';
import { LongCalls } from './longCalls/longCalls';

const JSON_TYPE = 'application/json; charset=utf-8';

/** Runs a call. When the function refuses it, that is an answer like any other, and no error. */
export async function answerCall(
  called: CloudFunction,
  data: unknown,
  caller: CallRequest,
): Promise<{ result: Answer }> {
  const chosen = chooseAction(called, data);
  const result = await chosen.run(data, caller).catch((error) => toRefusal(error).answer);
  return { result };
}

/** Where a function takes long calls, bodies above this size aren't read here, but by a thread. */
const SHORTEST = 4 * 1024;

function readCalls(app: FastifyInstance): void {
  const readJson = app.getDefaultJsonParser('error', 'error');
  const options = { parseAs: 'buffer' } as const;
  app.addContentTypeParser<Buffer>('application/json', options, (request, body, done) => {
    const { bodyLimit = LARGEST_CALL } = request.routeOptions;
    if (bodyLimit > LARGEST_CALL && body.length > SHORTEST) done(null, body);
    else readJson(request, body.toString(), done);
  });
}

/**
 * The cloud functions and the image captcha. A call that reaches no function fails with an HTTP
 * status.
 */
export function serveCalls(app: FastifyInstance, backend: Backend): void {
  const longCalls = new LongCalls(backend);
  app.addHook('onClose', () => longCalls.stop());
  readCalls(app);

  for (const [name, called] of Object.entries(functions)) {
    app.post(`/api/call/${name}`, limitCalls(backend, name, called), async (request, reply) => {
      const { body } = request;
      const caller = readCaller(backend, request);
      if (!Buffer.isBuffer(body)) {
        const answer = await answerCall(called, body, caller);
        const parts = sentInParts(answer.result);
        return parts ? reply.type(JSON_TYPE).send(parts) : answer;
      }
      reply.type(JSON_TYPE);
      return longCalls.answer(name, body, caller, request.socket);
    });
  }

  app.post<{ Params: { action: string } }>('/api/captcha/:action', (request) =>
    chooseAction(captcha, request.params).run(request.body, readCaller(backend, request)),
  );
}
