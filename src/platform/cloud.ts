import { bus } from './bus';
import type { ActionName, DataOf, FunctionName, InputOf, ResultOf } from './functions';
import { http, type HttpAnswer } from './http';
import { randomBytes, toHex } from './random';
import { keepServerTime } from './serverTime';

/** What every cloud function can answer. */
export interface CloudResult {
  code: number;
  /** Why the function refused, as a key such as `sessionExpired`. */
  reason?: string;
  /** Values for the placeholders in the reason's text. */
  values?: Values;
  message?: string;
  msg?: string;
}

/** How a call ended: its HTTP status, and whether it timed out. */
type Arrival = Pick<HttpAnswer<unknown>, 'status' | 'timedOut'>;

/** The result of a call, in one form for a success, a refusal and no answer. */
export type CallResult<Fields = unknown> = Fields &
  CloudResult &
  Arrival & {
    /** The function did what was asked: 0, 200, and 2 for a known user at registration. */
    ok: boolean;
    /** No answer of the function came; `code` is then -1. */
    failed: boolean;
  };

/** A result without fields of the function, for a call that it didn't answer. */
export const unanswered = <Fields>(result: Partial<CallResult>): CallResult<Fields> =>
  ({ ok: false, failed: true, code: -1, status: 0, ...result }) as CallResult<Fields>;

type Headers = Record<string, string>;
type Values = Record<string, string | number>;

/** Links the calls of one running app, so that the backend knows who solved which captcha. */
const client = toHex(randomBytes(16));
let extraHeaders: (token?: string) => Headers = () => ({});

/** Adds headers to every call; `make` runs at each call, with the token that the call names. */
export function addCallHeaders(make: typeof extraHeaders): void {
  extraHeaders = make;
}

/** The text for a refusal's reason; if it is "", the server's own text stays. */
let textOf: (reason: string, values?: Values) => string = () => '';

/** Sets how the refusals of every call are put into the user's language. */
export function explainRefusals(explain: typeof textOf): void {
  textOf = explain;
}

const headers = (token?: string): Headers => ({ ...extraHeaders(token), 'X-Client': client });

interface CallOptions {
  /** Names another session than the current one. */
  token?: string;
  /** Milliseconds without any data after which the call is given up. */
  timeout?: number;
}

const post = <T>(
  path: string,
  data: object,
  { token, timeout }: CallOptions = {},
): Promise<HttpAnswer<T>> =>
  http.post<T>(
    `/api/${path}`,
    JSON.stringify(data),
    { ...headers(token), 'Content-Type': 'application/json' },
    { timeout },
  );

/** Replaces an answer's message, whatever its field is called, by one in the user's language. */
function translated<T extends object>(answer: T & { reason?: string; values?: Values }): T {
  const text = answer.reason && textOf(answer.reason, answer.values);
  if (!text) return answer;
  const names = ['message', 'msg', 'errMsg'].filter((name) => name in answer);
  return { ...answer, ...Object.fromEntries(names.map((name) => [name, text])) };
}

const SUCCESS = new Set([0, 200, 2]);

/** Calls a cloud function. It never rejects. */
export async function callFunction<N extends FunctionName, A extends ActionName<N>>(
  name: N,
  data: DataOf<N, A>,
  options: CallOptions = {},
): Promise<CallResult<ResultOf<N, A>>> {
  type Result = CallResult<ResultOf<N, A>>;
  const answer = await post<{ result?: Result }>(`call/${name}`, data, options);
  const { status, timedOut, time } = answer;
  const result = answer.body?.result;
  if (!result) return unanswered({ status, timedOut });
  if (time) keepServerTime(time);
  if (result.reason === 'sessionExpired' && !options.token) bus.emit('sessionRefused');
  // Functions without codes answer with `ok`.
  const ok = result.ok === true || SUCCESS.has(result.code);
  return { ...translated(result), ok, failed: false, status };
}

/** Calls the actions of one function by their names, for modules that add something to each call. */
export type CallsOf<N extends FunctionName> = <A extends ActionName<N>>(
  action: A,
  data: InputOf<N, A>,
) => Promise<CallResult<ResultOf<N, A>>>;

/** Calls an action of the image captcha; null when no answer came. */
export async function callCaptcha<T extends object>(
  action: string,
  data: object,
): Promise<T | null> {
  const { body } = await post<T>(`captcha/${action}`, data);
  return body && translated(body);
}

export interface Upload extends Arrival {
  /** Null when the server didn't store the file. */
  address: string | null;
  /** No answer of our server came. */
  failed: boolean;
  /** Why our server refused the file, and the text that says so. */
  reason?: string;
  values?: Values;
  message?: string;
}

/** Uploads a file to a cloud path, and tells a refusal from a lost network. */
export async function sendFile(path: string, file: Blob): Promise<Upload> {
  const url = `/api/upload?path=${encodeURIComponent(path)}`;
  const { status, timedOut, time, body } = await http.post<{
    fileID?: string;
    result?: CloudResult;
  }>(url, file, { ...headers(), 'Content-Type': 'application/octet-stream' });
  const address = (status === 200 && body?.fileID) || null;
  const refusal = body?.result && translated(body.result);
  const { reason, values, message } = refusal ?? {};
  if (time && (address || reason)) keepServerTime(time);
  // A 401 without a reason comes from a network's own sign-in page, not from our server.
  if (status === 401 && reason) bus.emit('sessionRefused');
  return { address, failed: !address && !reason, status, timedOut, reason, values, message };
}

/**
 * Whether something is deleted by now. If the answer to a deletion was lost, the next one finds
 * nothing.
 */
export const isGone = ({ ok, reason = '' }: { ok: boolean; reason?: string }): boolean =>
  ok || ['notFound', 'projectMissing', 'userNotFound'].includes(reason);

/**
 * Whether a call was refused: by our server, which always names its reason, or as too large by a
 * proxy. Other answers, of a broken proxy or a network's own sign-in page, are no refusal.
 */
export const isRefusal = ({ status, reason }: { status: number; reason?: string }): boolean =>
  status === 413 || Boolean(reason);
