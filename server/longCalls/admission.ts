import type { FastifyReply, FastifyRequest } from 'fastify';
import { countAttempt, networkOf } from '../accounts/limits';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { isAction, type CloudFunction } from '../dispatch';
import { MINUTE } from '../time';

export const LARGEST_CALL = 64 * 1024;

/**
 * The bytes of a function's long calls that may be under way, from one network and from all: they
 * lie in this server's memory until they are answered.
 */
const MOST_AT_ONCE = { network: 24_000_000, all: 64_000_000 };

interface UnderWay {
  network: string;
  size: number;
}

const sizeOf = (calls: UnderWay[]): number => calls.reduce((sum, { size }) => sum + size, 0);

/** Limits how long a function's calls may be, and refuses a long one before any of it is read. */
export function limitCalls(backend: Backend, name: string, called: CloudFunction) {
  const actions = isAction(called) ? [called] : Object.values(called);
  const bodyLimit = Math.max(LARGEST_CALL, ...actions.map(({ largest = 0 }) => largest));
  const most = Math.min(...actions.map(({ longPerMinute = Infinity }) => longPerMinute));
  const underWay = new Set<UnderWay>();

  async function onRequest(request: FastifyRequest, reply: FastifyReply): Promise<void> {
    const size = Number(request.headers['content-length'] ?? bodyLimit);
    if (size <= LARGEST_CALL || size > bodyLimit) return;
    const network = networkOf(request.ip);
    const call = { network, size };
    const all = [...underWay, call];
    const ofNetwork = all.filter((other) => other.network === network);
    if (sizeOf(ofNetwork) > MOST_AT_ONCE.network || sizeOf(all) > MOST_AT_ONCE.all) {
      throw new Refusal(429, 'tooOften');
    }
    underWay.add(call);
    reply.raw.once('close', () => underWay.delete(call));
    await countAttempt(backend, [{ key: `long call ${name} ${network}`, most, within: MINUTE }]);
  }
  return { bodyLimit, onRequest };
}
