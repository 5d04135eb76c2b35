/*
 * Builds the Fastify server and joins it to the services it needs. The options are completed into
 * one backend with an open database, which the routes for calls, uploads and content then share.
 * Errors that reach the app, and requests that match no route, leave through one error handler.
 * Closing the app also ends the hourly sweep and the database connection.
 */
import fastifyStatic from '@fastify/static';
import Fastify, { type FastifyError, type FastifyInstance } from 'fastify';
import { resolve } from 'node:path';
import { Refusal, toRefusal } from './answer';
import { createSender } from './accounts/sender';
import type { Backend } from './backend';
import { serveCalls } from './calls';
import { createCaptcha } from './captcha/captcha';
import { openDatabase, sweep } from './database';
import { compressTexts } from './files/compress';
import { freeSpaceOf } from './files/diskSpace';
import { serveContent, serveWeb } from './files/store';
import { uploadsIn } from './files/storeFile';
import { serveUploads } from './files/uploads';
import { LARGEST_CALL } from './longCalls/admission';
import { endSlowSenders, SLOWEST, type Pace } from './slowSenders';
import { speakHere } from './speech/speaker';
import { HOUR } from './time';

/**
 * Any service or limit of the backend can be replaced here, as the tests do with the clock;
 * openBackend fills in most that are left out.
 */
export interface AppOptions extends Partial<Omit<Backend, 'db' | 'uploadsDir' | 'contentDir'>> {
  /** Holds the database and the uploaded files. */
  dataDir: string;
  contentDir: string;
  /** The built app. */
  webDir: string;
  /** The addresses of proxies on other machines. */
  trustedProxies?: string[];
  /** A caller who sends more slowly is cut off. */
  slowest?: Pace;
}

async function openBackend(app: FastifyInstance, options: AppOptions): Promise<Backend> {
  const { now = Date.now, captcha = createCaptcha, sender = createSender() } = options;
  const { smsPerDay = 1000, peoplePerNetwork = 300 } = options;
  const { speaker = speakHere, translator } = options;
  const dataDir = resolve(options.dataDir);
  const contentDir = resolve(options.contentDir);
  const { databaseUrl, freeSpace = () => freeSpaceOf(dataDir) } = options;
  const db = openDatabase(dataDir, databaseUrl);

  // A failure of this first sweep rejects createApp, while later ones are only logged. The timer
  // is unref'd, so it alone doesn't keep the process alive.
  await sweep(db, now());
  const sweeping = setInterval(() => sweep(db, now()).catch(console.error), HOUR).unref();
  app.addHook('onClose', async () => {
    // The timer goes first, so that no new sweep starts on a destroyed connection.
    clearInterval(sweeping);
    await db.destroy();
  });
  return {
    db,
    now,
    captcha,
    sender,
    speaker,
    translator,
    smsPerDay,
    peoplePerNetwork,
    databaseUrl,
    dataDir,
    uploadsDir: uploadsIn(dataDir),
    contentDir,
    freeSpace,
  };
}

function answerErrors(app: FastifyInstance): void {
  // The refusal's code becomes the HTTP status here, unlike in answerCall, where a refused call is
  // an ordinary answer.
  app.setErrorHandler<FastifyError>((error, _, reply) => {
    const refusal = toRefusal(error);
    return reply
      .status(refusal.code)
      .header('cache-control', 'no-store')
      .send({ message: refusal.message, result: refusal.answer });
  });
  // Throwing passes the refusal to the error handler above, so an unknown path gets the same form
  // of answer.
  app.setNotFoundHandler(() => {
    throw new Refusal(404, 'notFound');
  });
}

export async function createApp(options: AppOptions): Promise<FastifyInstance> {
  const app = Fastify({
    bodyLimit: LARGEST_CALL,
    // Only these proxies are believed when they name the address of a caller behind them.
    trustProxy: ['loopback', ...(options.trustedProxies ?? [])],
    forceCloseConnections: true,
  });
  endSlowSenders(app.server, options.slowest ?? SLOWEST);
  const backend = await openBackend(app, options);

  answerErrors(app);
  compressTexts(app);
  app.addHook('onSend', async (_, reply) => {
    reply.header('x-content-type-options', 'nosniff');
  });
  // With serve off the plugin adds no routes, only reply.sendFile with this folder as its root.
  await app.register(fastifyStatic, { root: backend.contentDir, serve: false });

  serveCalls(app, backend);
  await serveUploads(app, backend);
  serveContent(app, backend);
  serveWeb(app, resolve(options.webDir));
  return app;
}
