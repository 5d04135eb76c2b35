import type { FastifyInstance } from 'fastify';
import { toRefusal } from './answer';
import type { Backend } from './backend';
import { chooseAction, isAction, readCaller } from './dispatch';
import { functions } from './functions';
import { captcha } from './functions/captcha';

/**
 * The cloud functions and the image captcha. A function's refusal is an answer like any other; a
 * call that reaches no function fails with an HTTP status too.
 */
export function serveCalls(app: FastifyInstance, backend: Backend): void {
  for (const [name, called] of Object.entries(functions)) {
    const bodyLimit = isAction(called) ? called.largest : undefined;
    app.post(`/api/call/${name}`, { bodyLimit }, async (request) => {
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
