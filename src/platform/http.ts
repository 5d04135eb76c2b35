export interface HttpAnswer<T> {
  /** 0 when no answer came: no network, or the time ran out. */
  status: number;
  body: T | null;
}

const DEFAULT_TIMEOUT = 60_000;

async function request<T>(
  url: string,
  read: (response: Response) => Promise<T>,
  { timeout = DEFAULT_TIMEOUT, ...init }: RequestInit & { timeout?: number } = {},
): Promise<HttpAnswer<T>> {
  try {
    const response = await fetch(url, { ...init, signal: AbortSignal.timeout(timeout) });
    return { status: response.status, body: await read(response) };
  } catch {
    return { status: 0, body: null };
  }
}

/** A text is UTF-8; Chinese spreadsheet programs also write GB 18030. */
function textIn(bytes: ArrayBuffer): string {
  for (const encoding of ['utf-8', 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(bytes);
    } catch {
      // It is in another encoding, or damaged.
    }
  }
  return new TextDecoder().decode(bytes);
}

/** No call rejects: a failure is an answer without a body. */
export const http = {
  text: (url: string, options: { timeout?: number; cache?: RequestCache } = {}) =>
    request(url, async (response) => textIn(await response.arrayBuffer()), options),

  /** A file store tells of a missing file in a page of its own, which has no body here. */
  json: <T = unknown>(url: string, options: { timeout?: number } = {}) =>
    request<T | null>(
      url,
      async (response) => (response.ok ? ((await response.json()) as T) : null),
      options,
    ),

  /** A file's content; null when it didn't come whole. */
  async blob(url: string): Promise<Blob | null> {
    const { status, body } = await request(url, (response) => response.blob());
    return status === 200 ? body : null;
  },

  /** Whether a file exists. */
  async exists(url: string, options: { timeout?: number } = {}): Promise<boolean> {
    const { status } = await request(url, async () => null, { ...options, method: 'HEAD' });
    return status === 200;
  },

  /** The body is read as JSON; one that isn't JSON counts as no answer. */
  post: <T = unknown>(url: string, body: BodyInit, headers: Record<string, string>) =>
    request(url, (response) => response.json() as Promise<T>, { method: 'POST', body, headers }),
};
