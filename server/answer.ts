import { isUnkeptText, takenColumn } from './database';
import { isFirstThisHour } from './firstThisHour';
import { reasonText, type PlainReason, type Reason, type ReasonValues } from './reasons';

/** The answer to a call. Most actions give a `code`, see `done()`; the captcha has its own form. */
export type Answer = Record<string, unknown>;

export const done = <Fields extends object = Record<never, never>>(fields?: Fields, code = 0) =>
  ({ code, ...fields }) as { code: number } & Fields;

type Fields<R extends Reason> = R extends PlainReason
  ? [fields?: Answer]
  : [fields: Answer & { values: ReasonValues<R> }];

/** Thrown wherever a call is refused. The answer names the reason, and says it in Chinese. */
export class Refusal<R extends Reason = Reason> extends Error {
  readonly fields: Answer & { values?: ReasonValues<R> };

  constructor(
    readonly code: number,
    readonly reason: R,
    ...[fields = {}]: Fields<R>
  ) {
    super(reasonText(reason, fields.values as ReasonValues<R>));
    this.fields = fields as Answer;
  }

  /** Some callers read the text as `message`, others as `msg`; without one they show their own. */
  get answer(): { code: number; reason: Reason } {
    const text = this.message ? { message: this.message, msg: this.message } : {};
    return { code: this.code, reason: this.reason, ...text, ...this.fields };
  }
}

/** Columns whose values are unique, each with the reason that refuses a taken value. */
const TAKEN: Record<string, PlainReason> = {
  'users.publicId': 'idTaken',
  'users.tel': 'phoneTaken',
  'users.email': 'emailTaken',
  'recordings.audio': 'uploadPathBad',
};

/**
 * Whether the log hasn't heard of such a fault in this hour: while the database is away, each call
 * fails in the same way. Faults are told apart by their code, else by the line of code, and by their
 * message.
 */
function isNewFault({ code, stack = '', message }: Error & { code?: unknown }): boolean {
  const [place = ''] = /^ +at .*:\d+:\d+/m.exec(stack) ?? [];
  return isFirstThisHour(`fault ${code ?? place}`, message);
}

/** Turns any error into a refusal for the caller; the details of a fault stay in the log. */
export function toRefusal(error: Error & { statusCode?: number }): Refusal {
  if (error instanceof Refusal) return error;
  const taken = takenColumn(error);
  if (taken && TAKEN[taken]) return new Refusal(409, TAKEN[taken]);
  const { statusCode = isUnkeptText(error) ? 400 : 500 } = error;
  if (statusCode < 500) {
    return new Refusal(statusCode, statusCode === 413 ? 'tooLarge' : 'badRequest');
  }
  if (isNewFault(error)) console.error(error);
  return new Refusal(500, 'serverError');
}
