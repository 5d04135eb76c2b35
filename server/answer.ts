/** What a call answers. Most actions give an envelope with a `code`; the captcha gives its own. */
export type Answer = Record<string, unknown>;

export const done = (fields: Answer = {}, code = 0): Answer => ({ code, ...fields });

/** Thrown wherever a call is refused; its text is written for the user. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly fields: Answer = {},
  ) {
    super(message);
  }

  /** Some callers read the text as `message`, others as `msg`; without one they show their own. */
  get answer(): Answer {
    const text = this.message ? { message: this.message, msg: this.message } : {};
    return { code: this.code, ...text, ...this.fields };
  }
}

/** What one account has, the database refuses to others, also when two ask for it at once. */
const TAKEN: Record<string, string> = {
  'users.publicId': '该用户ID已被使用',
  'users.tel': '该手机号已绑定其他账号',
  'users.email': '该邮箱已绑定其他账号',
};

/** Whatever went wrong, as an answer for the caller; the details of a fault stay in the log. */
export function toRefusal(error: Error & { statusCode?: number }): Refusal {
  if (error instanceof Refusal) return error;
  const taken = /UNIQUE constraint failed: (\S+)/.exec(error.message)?.[1];
  if (taken && TAKEN[taken]) return new Refusal(409, TAKEN[taken]);
  const { statusCode = 500 } = error;
  if (statusCode < 500) {
    return new Refusal(statusCode, statusCode === 413 ? '内容过大' : '请求格式错误');
  }
  console.error(error);
  return new Refusal(500, '服务器出错，请稍后再试');
}
