import { isRecord } from '../../rows/row';
import { isPage, textIn } from '../../rows/text';
import { FILE_PATIENCE, patienceFor, watchSilence } from './silence';

export interface HttpAnswer<T> {
  /** 0 when no answer came at all. */
  status: number;
  body: T | null;
  /** No answer came because the transfer stood still for too long; else there is no network. */
  timedOut?: boolean;
  /** The server's time, if the answer to an upload or a call names it. */
  time?: number;
}

interface Patience {
  /**
   * Milliseconds without any data after which a transfer is given up. The whole may take any time.
   */
  timeout?: number;
}

/** The `timeout` of calls and uploads; that of files is shorter. */
const CALL_PATIENCE = 60_000;

/** The addresses that couldn't be reached when they were last asked. */
const unreached = new Set<string>();

/**
 * Whether the last request to an address got no answer or a server error. `isOnline` can't tell:
 * the browser takes a dead line for a network.
 */
export const wasOutOfReach = (url: string): boolean => unreached.has(url);

/** The addresses that gave a web page in place of the file when they were last asked. */
const disguised = new Set<string>();

/** Whether a web page came from an address in place of the file: the network may have sent it. */
export const gavePage = (url: string): boolean => disguised.has(url);

/** A file's text; null if it is a web page. */
function unlessPage(url: string, { ok }: Response, text: string): string | null {
  if (!isPage(text)) return text;
  if (ok) disguised.add(url);
  return null;
}

/** Whether a store gave an error in place of a file: `{"code":503}`, some of them with status 200. */
const isError = (body: unknown): boolean => isRecord(body) && typeof body.code === 'number';

/** Whether a status means that the network or the server failed, not that the file is missing. */
export const isOutOfReach = (status: number): boolean => status === 0 || status >= 500;

type Part = Uint8Array<ArrayBuffer>;

/** The same response, but `onPart` runs for each part that arrives. */
function watched(response: Response, onPart: (part: Part) => void): Response {
  const parts = new TransformStream<Part, Part>({
    transform(part, passedOn) {
      onPart(part);
      passedOn.enqueue(part);
    },
  });
  return response.body ? new Response(response.body.pipeThrough(parts), response) : response;
}

async function request<T>(
  url: string,
  read: (response: Response) => Promise<T>,
  { timeout = FILE_PATIENCE, ...init }: RequestInit & Patience = {},
): Promise<HttpAnswer<T>> {
  disguised.delete(url);
  const transfer = new AbortController();
  const silence = watchSilence(timeout, () => transfer.abort());
  try {
    const response = await fetch(url, { ...init, signal: transfer.signal });
    silence.broken();
    const body = await read(watched(response, () => silence.broken()));
    if (isOutOfReach(response.status)) unreached.add(url);
    else unreached.delete(url);
    return { status: response.status, body };
  } catch {
    unreached.add(url);
    return { status: 0, body: null, timedOut: transfer.signal.aborted };
  } finally {
    silence.over();
  }
}

/** Asks for a file, and once more where the network has lost it: a phone that changes its network loses what is on its way. */
async function requestFile<T>(...question: Parameters<typeof request<T>>): Promise<HttpAnswer<T>> {
  const answer = await request(...question);
  return answer.status === 0 && !answer.timedOut ? request(...question) : answer;
}

/** Characters that are enough for a first screen. */
const START = 20_000;

/** Collects the parts of a long text, and passes its beginning on while the rest is on its way. */
function startTeller(onStart: (text: string) => void): (part: Part) => void {
  const decoder = new TextDecoder('utf-8', { fatal: true });
  let text = '';
  let isOver = false;
  return (part) => {
    if (isOver) return;
    try {
      text += decoder.decode(part, { stream: true });
      isOver = text.length >= START;
      if (isOver) onStart(text.slice(0, START));
    } catch {
      // Not UTF-8: only the whole text shows which encoding it is.
      isOver = true;
    }
  };
}

export interface TextOptions extends Patience {
  cache?: RequestCache;
  /** Gets the beginning of a long text before it is whole. */
  onStart?: (text: string) => void;
  /** Set where the file itself is an HTML page; else a page counts as a missing file. */
  mayBePage?: boolean;
}

/** Sends with XMLHttpRequest, since `fetch` doesn't report the progress of an upload. */
const send = <T>(
  url: string,
  body: string | Blob,
  headers: Record<string, string>,
  { timeout = CALL_PATIENCE }: Patience,
): Promise<HttpAnswer<T>> =>
  new Promise((resolve) => {
    const transfer = new XMLHttpRequest();
    transfer.open('POST', url);
    transfer.responseType = 'json';
    for (const [name, value] of Object.entries(headers)) transfer.setRequestHeader(name, value);

    let timedOut = false;
    const silence = watchSilence(timeout, () => {
      timedOut = true;
      transfer.abort();
    });
    transfer.upload.onprogress = ({ loaded }) => silence.broken(patienceFor(loaded));
    transfer.onprogress = () => silence.broken();
    transfer.onloadend = () => {
      silence.over();
      const time = Date.parse(transfer.getResponseHeader('date') ?? '') || undefined;
      resolve({ status: transfer.status, body: transfer.response as T | null, timedOut, time });
    };
    transfer.send(body);
  });

/**
 * No call rejects: a failure is an answer without a body. So is an HTML page in place of a file:
 * some stores send one for a missing file, and some networks to ask for a sign-in.
 */
export const http = {
  text: (url: string, { onStart, mayBePage, ...options }: TextOptions = {}) =>
    requestFile(
      url,
      async (response) => {
        const told = onStart && response.ok ? watched(response, startTeller(onStart)) : response;
        const text = textIn(await told.arrayBuffer());
        return mayBePage ? text : unlessPage(url, response, text);
      },
      options,
    ),

  json: <T = unknown>(url: string, options: Patience & { cache?: RequestCache } = {}) =>
    requestFile<T | null>(
      url,
      async (response) => {
        if (!response.ok) return null;
        const text = unlessPage(url, response, await response.text());
        try {
          const body = JSON.parse(text ?? '');
          return isError(body) ? null : (body as T);
        } catch {
          return null;
        }
      },
      options,
    ),

  /** A file's content; null when it didn't come whole. */
  async blob(url: string, options: Patience & { cache?: RequestCache } = {}): Promise<Blob | null> {
    const { status, body } = await requestFile(url, (response) => response.blob(), options);
    return status === 200 ? body : null;
  },

  async exists(url: string, options: Patience = {}): Promise<boolean> {
    const { status } = await request(url, async () => null, { ...options, method: 'HEAD' });
    return status === 200;
  },

  /** The answer's body is read as JSON; null when it isn't JSON. */
  post: <T = unknown>(
    url: string,
    body: string | Blob,
    headers: Record<string, string>,
    options: Patience = {},
  ): Promise<HttpAnswer<T>> =>
    // A header that can't be sent is a failure like any other.
    send<T>(url, body, headers, options).catch(() => ({ status: 0, body: null })),
};
