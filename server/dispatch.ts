import type { FastifyRequest } from 'fastify';
import { Type, type Static, type TObject, type TProperties } from 'typebox';
import { Compile } from 'typebox/compile';
import type { TLocalizedValidationError } from 'typebox/error';
import { Refusal, type Answer } from './answer';
import { networkOf } from './accounts/limits';
import { randomHex } from './accounts/secrets';
import { findCaller, type Caller, type EndedCaller } from './accounts/sessions';
import { isCallerOrNobody } from './accounts/users';
import type { Backend } from './backend';
import type { Session, User } from './database';
import { isOvertaken } from './overtaken';

type Access = 'everyone' | 'signed-in' | 'administrator';

/** One call as an action sees it. The account is the session token's, never the data's. */
export interface Call<A extends Access = 'everyone'> extends Backend {
  /** The random id of a running app, which links its calls. */
  client: string;
  ip: string;
  /** The address that the caller knows this server by. */
  origin: string;
  session: A extends 'everyone' ? Session | undefined : Session;
  user: A extends 'everyone' ? User | undefined : User;
}

/** A field that the app sends and no action reads. */
export const unread = Type.Optional(Type.Unknown());

interface Definition<A extends Access, P extends TProperties, R extends Answer, E extends Answer> {
  who: A;
  input: P;
  /** The longest body in bytes, where 64 kB are too few. */
  largest?: number;
  /** The most calls of more than 64 kB that one network can send in a minute. */
  longPerMinute?: number;
  /** The data's `userId` may name another account than the caller's. */
  mayNameOthers?: boolean;
  /** The answer to a session that a ban or a sign-in elsewhere has ended; without it, 401. */
  ended?: (caller: EndedCaller, backend: Backend) => E | Promise<E>;
  run: (input: Static<TObject<P>>, call: Call<A>) => R | Promise<R>;
}

export interface Action<Input = unknown, Result extends Answer = Answer> {
  /** Never set: by their types the app's calls are checked. */
  types?: { input: Input; answer: Result };
  largest?: number;
  longPerMinute?: number;
  run: (data: unknown, request: CallRequest) => Promise<Answer>;
}

/** A cloud function: one action, or several that the data's `action` chooses from. */
export type CloudFunction = Action | Record<string, Action>;

export interface CallRequest {
  backend: Backend;
  client: string;
  ip: string;
  origin: string;
  token: string;
}

const CLIENT = /^[0-9a-f]{32}$/;

/** Reads from a request's headers who sends it. */
export function readCaller(backend: Backend, request: FastifyRequest): CallRequest {
  // A page of another site can't send this header.
  if (!request.headers['x-requested-with']) throw new Refusal(400, 'headerMissing');
  const client = String(request.headers['x-client']);
  return {
    backend,
    // A caller without an id gets a random one, and shares its passes with nobody.
    client: CLIENT.test(client) ? client : randomHex(16),
    ip: networkOf(request.ip),
    origin: `${request.protocol}://${request.host}`,
    token: String(request.headers['x-session-token'] ?? ''),
  };
}

/** The path of the first field that is missing or wrong. */
function wrongField([error]: readonly TLocalizedValidationError[]): string {
  const missing = error?.keyword === 'required' ? error.params.requiredProperties.slice(0, 1) : [];
  return [error?.instancePath.slice(1), ...missing].filter(Boolean).join('/');
}

const MOST_TRIES = 5;

/** Runs a call again if another one was faster: its account, say, may have gone meanwhile. */
async function decide<T>(run: () => Promise<T>): Promise<T> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await run();
    } catch (error) {
      if (!isOvertaken(error) || attempt === MOST_TRIES) throw error;
    }
  }
}

/** Makes an action that first checks who calls, then the form of the data, and only then runs. */
export function action<
  A extends Access,
  P extends TProperties,
  R extends Answer,
  E extends Answer = never,
>(definition: Definition<A, P, R, E>): Action<Static<TObject<P>>, R | E> {
  const shape = Compile(Type.Object(definition.input));
  async function answer(data: unknown, request: CallRequest): Promise<Answer> {
    const { backend, client, ip, origin, token } = request;
    const caller = await findCaller(backend, token, ip);
    if (definition.who !== 'everyone' && caller.state !== 'good') {
      if (caller.state !== 'none' && definition.ended) return definition.ended(caller, backend);
      throw new Refusal(401, 'sessionExpired');
    }
    await checkRight(definition, backend, caller, data);

    if (isDeeper(data)) throw new Refusal(400, 'badRequest');
    const input = withoutNulls(data);
    if (!shape.Check(input)) {
      throw new Refusal(400, 'badInput', { values: { field: wrongField(shape.Errors(input)) } });
    }
    const call = {
      ...backend,
      client,
      ip,
      origin,
      session: caller.state === 'none' ? undefined : caller.session,
      user: caller.state === 'good' ? caller.user : undefined,
    } as Call<A>;
    return definition.run(shape.Clean(input) as Static<TObject<P>>, call);
  }
  return {
    largest: definition.largest,
    longPerMinute: definition.longPerMinute,
    run: (data, request) => decide(() => answer(data, request)),
  };
}

async function checkRight(
  { who, mayNameOthers }: { who: Access; mayNameOthers?: boolean },
  { db }: Backend,
  caller: Caller,
  data: unknown,
): Promise<void> {
  if (who === 'everyone' || caller.state !== 'good') return;
  if (who === 'administrator') {
    if (!caller.user.isAdmin) throw new Refusal(401, 'notAdministrator');
    return;
  }
  const { userId, user_id: olderName } = (data ?? {}) as Record<string, unknown>;
  if (!mayNameOthers && !(await isCallerOrNobody(db, caller.user, userId ?? olderName))) {
    throw new Refusal(401, 'notOwnAccount');
  }
}

/** How deep data may nest. The app's is far flatter; a few thousand levels take the whole stack. */
const DEEPEST = 20;

const isDeeper = (value: unknown, levels = DEEPEST): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (!levels || Object.values(value).some((field) => isDeeper(field, levels - 1)));

/** Drops null fields, which the app sends for what a form leaves open. No form nests deeper. */
function withoutNulls(value: unknown, levels = 4): unknown {
  if (typeof value !== 'object' || value === null || !levels) return value;
  if (Array.isArray(value)) return value.map((entry) => withoutNulls(entry, levels - 1));
  return Object.fromEntries(
    Object.entries(value)
      .filter(([, field]) => field !== null)
      .map(([name, field]) => [name, withoutNulls(field, levels - 1)]),
  );
}

export const isAction = (value: CloudFunction): value is Action => typeof value.run === 'function';

export function chooseAction(called: CloudFunction, data: unknown): Action {
  if (isAction(called)) return called;
  const name = (data as { action?: unknown } | null)?.action;
  if (typeof name === 'string' && Object.hasOwn(called, name)) return called[name] as Action;
  throw new Refusal(404, 'unknownAction');
}
