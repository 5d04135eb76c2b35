/*
 * Answers long calls in a worker thread with a database connection of its own. A message's body is
 * checked and parsed by `read`, then passed to the function that it names. One message gets one
 * reply, which the sender waits for, so `answer` turns errors into a code and a reason instead of
 * throwing them.
 */
import { parentPort, workerData } from 'node:worker_threads';
import { Refusal, toRefusal } from '../answer';
import type { Backend } from '../backend';
import { answerCall } from '../calls';
import { openDatabase } from '../database';
import type { CloudFunction } from '../dispatch';
import { functions } from '../functions';
import type { PlainReason } from '../reasons';
import type { LongCall, Outcome, Places } from './longCalls';

const places = workerData as Places;
/** Functions that take long calls use only these parts of a `Backend`. */
const db = openDatabase(places.dataDir, places.databaseUrl);
const backend = { ...places, db, now: Date.now } as Backend;

/** Far more than any call has. In memory a value takes many times its length in JSON. */
const MOST_VALUES = 100_000;
const codeOf = (sign: string): number => sign.charCodeAt(0);
/**
 * Items follow one of these signs: `[1,2]` counts as 2.
 */
const BEGINNINGS = new Set([...',[{'].map(codeOf));
const QUOTE = codeOf('"');
const BACKSLASH = codeOf('\\');

function hasTooManyValues(json: Uint8Array): boolean {
  let values = 0;
  let isText = false;
  for (let place = 0; place < json.length && values <= MOST_VALUES; place++) {
    const code = json[place] as number;
    // Signs within a text don't count. After a backslash one byte is skipped, so an escaped quote
    // doesn't end the text.
    if (code === QUOTE) isText = !isText;
    else if (code === BACKSLASH) place++;
    else if (!isText && BEGINNINGS.has(code)) values++;
  }
  return values > MOST_VALUES;
}

function read(body: Uint8Array): unknown {
  // This must come before parsing, which is what would fill the memory.
  if (hasTooManyValues(body)) throw new Refusal(400, 'badRequest');
  try {
    return JSON.parse(new TextDecoder().decode(body));
  } catch {
    throw new Refusal(400, 'badRequest');
  }
}

const called: Record<string, CloudFunction> = functions;

async function answer({ name, body, caller }: LongCall): Promise<Outcome> {
  try {
    const found = await answerCall(called[name] as CloudFunction, read(body), {
      ...caller,
      backend,
    });
    return { answer: new TextEncoder().encode(JSON.stringify(found)) };
  } catch (error) {
    const { code, reason } = toRefusal(error as Error);
    return { code, reason: reason as PlainReason };
  }
}

parentPort?.on('message', async (call: LongCall) => {
  const outcome = await answer(call);
  // The bytes are handed over without a copy, and this thread can't use them afterwards.
  parentPort?.postMessage(outcome, 'answer' in outcome ? [outcome.answer.buffer] : []);
});
