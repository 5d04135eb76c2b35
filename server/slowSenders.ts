import type { Server } from 'node:http';
import { MINUTE } from './time';

/** So many bytes of a request must come in each such time. */
export interface Pace {
  bytes: number;
  within: number;
}

/**
 * Half of what the slowest mobile networks carry, counted over two minutes: an honest phone may also be
 * in a tunnel for one of them. Whoever sends drop by drop loses his place with the first count, and the
 * largest file holds one for some hours at most.
 */
export const SLOWEST: Pace = { bytes: 64 * 1024, within: 2 * MINUTE };

/** Cuts off whoever sends more slowly; all others may take any time. Node itself limits the headers. */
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
