import { once } from 'node:events';
import { createServer, request, type IncomingMessage, type OutgoingHttpHeaders } from 'node:http';
import type { AddressInfo } from 'node:net';
import { pipeline, Readable } from 'node:stream';
import { setTimeout as pause } from 'node:timers/promises';

export interface Line {
  /** Milliseconds one way. */
  delay: number;
  /** Bytes that reach the phone in a second, however much it asks for at once. */
  width: number;
}

export interface Network {
  url: string;
  line: Line;
  /** Whether the network takes all that is sent, but answers nothing. */
  isDead: boolean;
  /** Whether the file at a path stops in its middle. */
  isStuckAt: (path: string) => boolean;
  /** The paths that phones have asked for. */
  asked: string[];
  /**
   * Which version of the app the server gives at a path: a word, or "" for the one that was built. All
   * are the same, but each has its code under names of its own, and knows no others.
   */
  versionAt: (path: string) => string;
  /** The status with which a proxy gives a web page of its own in place of a path, if it does. */
  strayAt: (path: string) => number | undefined;
  /** Code that runs before the service worker's own. */
  workerStart: string;
  end: () => void;
}

interface Answer {
  status: number;
  headers: OutgoingHttpHeaders;
  body: Readable;
}

async function passOn(asked: IncomingMessage, server: string): Promise<Answer> {
  const { method, headers, url } = asked;
  const forwarded = request(server + url, { method, headers });
  asked.pipe(forwarded);
  const [given] = (await once(forwarded, 'response')) as [IncomingMessage];
  return { status: given.statusCode!, headers: given.headers, body: given };
}

/** Where a version's word goes in the name of a built file. */
const PLACE = /(?<=[.-][\w-]{8})(?=\.(?:js|css)\b)/g;

/** The app's code as another version has it. */
async function codeOf(version: string, path: string, server: string, start = ''): Promise<Answer> {
  const built = path.replace(`.${version}.`, '.');
  if (path.startsWith('/assets/') && built === path)
    return { status: 404, headers: {}, body: Readable.from([]) };
  const given = await fetch(server + built);
  const code = (await given.text()).replace(PLACE, `.${version}`);
  return {
    status: given.status,
    headers: { 'content-type': given.headers.get('content-type')!, 'cache-control': 'no-cache' },
    body: Readable.from(start + code.replace(/tarmelo-\w+/, `tarmelo-${version}`)),
  };
}

/** A web page that comes in place of a file, and that browsers may keep there. */
const strayPage = (status: number): Answer => ({
  status,
  headers: { 'content-type': 'text/html', 'cache-control': 'max-age=31536000' },
  body: Readable.from(['<title>Sign in</title>']),
});

/** A network in front of a server. All of it can change while phones use it. */
export async function startNetwork(server: string): Promise<Network> {
  /** The time at which all that is on its way will have arrived. */
  let free = 0;

  async function* overLine(parts: AsyncIterable<Uint8Array>, isStuck: boolean) {
    for await (const part of parts) {
      if (isStuck) {
        yield part.subarray(0, part.length / 2);
        await new Promise(() => {});
      }
      free = Math.max(free, performance.now()) + (part.length / network.line.width) * 1000;
      if (free > performance.now()) await pause(free - performance.now());
      yield part;
    }
  }

  const front = createServer(async (asked, answer) => {
    const { url = '' } = asked;
    network.asked.push(url);
    if (network.isDead) return;
    const version = network.versionAt(url);
    const isOther = version !== '' && /^\/$|\.(js|css)$/.test(url);
    const stray = network.strayAt(url);
    const given = stray
      ? strayPage(stray)
      : await (isOther
          ? codeOf(version, url, server, url === '/sw.js' ? network.workerStart : '')
          : passOn(asked, server));
    if (network.line.delay > 0) await pause(2 * network.line.delay);
    answer.writeHead(given.status, given.headers);
    // A phone that has gone needs no answer.
    const sent = (parts: AsyncIterable<Uint8Array>) => overLine(parts, network.isStuckAt(url));
    pipeline(given.body, sent, answer, () => undefined);
  });
  await once(front.listen(0, '127.0.0.1'), 'listening');
  const network: Network = {
    url: `http://127.0.0.1:${(front.address() as AddressInfo).port}`,
    line: { delay: 0, width: Infinity },
    isDead: false,
    isStuckAt: () => false,
    asked: [],
    versionAt: () => '',
    strayAt: () => undefined,
    workerStart: '',
    end() {
      front.closeAllConnections();
      front.close();
    },
  };
  return network;
}
