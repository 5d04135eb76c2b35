import type { Server } from 'node:http';
import { MINUTE } from './time';

/** The fewest bytes of a request that must arrive in each such period, in milliseconds. */
export interface Pace {
  bytes: number;
  within: number;
}

/**
 * Half of what the slowest mobile networks carry. Over two minutes, since a phone may be in a
 * tunnel for one of them. Somebody who sends drop by drop is cut off after the first two.
 */
export const SLOWEST: Pace = { bytes: 64 * 1024, within: 2 * MINUTE };

/** Cuts off callers who send more slowly; others may take any time. Node limits the headers. */
export function endSlowSenders(server: Server, { bytes, within }: Pace): void {
  server.on('request', (request) => {
    const { socket } = request;
    let before = socket.bytesRead;
    const checking = setInterval(() => {
      if (request.complete) clearInterval(checking);
      else if (socket.bytesRead - before < bytes) socket.destroy();
      before = socket.bytesRead;
    }, within).unref();
    request.once('close', () => clearInterval(checking));
  });
}
