import { once } from 'node:events';
import type { Socket } from 'node:net';
import { Worker } from 'node:worker_threads';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import type { CallRequest } from '../dispatch';
import type { PlainReason } from '../reasons';
import { inTurns } from '../turns';

export type Places = Pick<Backend, 'databaseUrl' | 'dataDir' | 'uploadsDir' | 'contentDir'>;

export interface LongCall {
  /** The name of the function. */
  name: string;
  body: Uint8Array;
  caller: Omit<CallRequest, 'backend'>;
}

/** The answer as JSON, or why the call reached no function. */
export type Outcome = { answer: Uint8Array<ArrayBuffer> } | { code: number; reason: PlainReason };

const THREAD = new URL('thread.mjs', import.meta.url);
/** A call that needs more memory ends the thread, but not the server. */
const MEMORY = { maxOldGenerationSizeMb: 512 };

/**
 * A thread of its own reads and answers the long calls, one after another: all others are served
 * meanwhile. It starts with the first one.
 */
export class LongCalls {
  private thread?: Worker;
  private readonly turn = inTurns(1);

  constructor(private readonly places: Places) {}

  answer(
    name: string,
    body: Uint8Array,
    { client, ip, origin, token }: CallRequest,
    connection: Socket,
  ): Promise<Buffer> {
    const call: LongCall = { name, body, caller: { client, ip, origin, token } };
    return this.turn(ip, async () => {
      // The caller has gone, and nobody waits for the answer.
      if (connection.destroyed) throw new Refusal(400, 'badRequest');
      const thread = (this.thread ??= this.start());
      thread.postMessage(call);
      const [outcome] = (await once(thread, 'message')) as [Outcome];
      if ('reason' in outcome) throw new Refusal(outcome.code, outcome.reason);
      return Buffer.from(outcome.answer.buffer);
    });
  }

  private start(): Worker {
    const { databaseUrl, dataDir, uploadsDir, contentDir } = this.places;
    const workerData: Places = { databaseUrl, dataDir, uploadsDir, contentDir };
    const thread = new Worker(THREAD, { workerData, resourceLimits: MEMORY });
    thread.on('error', () => (this.thread = undefined));
    thread.unref();
    return thread;
  }

  async stop(): Promise<void> {
    await this.thread?.terminate();
  }
}
