import { randomUUID } from 'node:crypto';
import { randomHex } from './accounts/secrets';
import { startTestServer, type TestServer } from './testing';

interface Result {
  code: number;
  message?: string;
  token?: string;
  // The tests read into the answers freely.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [field: string]: any;
}

let phones = 0;
/** A phone number that nobody has yet. */
export const newPhone = () => `135${String(++phones).padStart(8, '0')}`;

let devices = 0;

/** Calls a server as the app on one phone does: over HTTP, with its headers. */
export class TestDevice {
  token = '';
  readonly client = randomHex(16);
  deviceId = `web_${randomUUID()}|fp_${++devices}`;
  /** Each device has an internet address of its own, so that tests don't share its limits. */
  ip = `10.0.${devices >> 8}.${devices & 255}`;

  constructor(public server: TestServer) {}

  get headers(): Record<string, string> {
    return {
      'X-Requested-With': 'XMLHttpRequest',
      'X-Client': this.client,
      'X-Forwarded-For': this.ip,
      ...(this.token && { 'X-Session-Token': this.token }),
    };
  }

  post(path: string, body: RequestInit['body'], type = 'application/json'): Promise<Response> {
    const headers = { ...this.headers, 'Content-Type': type };
    return fetch(this.server.url + path, { method: 'POST', headers, body });
  }

  /** Uploads a file to a cloud path and gives its address. */
  async upload(path: string, content: string, type: string): Promise<string> {
    const url = `/api/upload?path=${encodeURIComponent(path)}`;
    const answer = await this.post(url, Buffer.from(content, 'latin1'), type);
    return ((await answer.json()) as { fileID: string }).fileID;
  }

  async call(name: string, data: object = {}): Promise<Result> {
    const response = await this.post(`/api/call/${name}`, JSON.stringify(data));
    return ((await response.json()) as { result: Result }).result;
  }

  /** Calls the user service. If the answer brings a new token, the device goes on with it. */
  async user(action: string, data: object = {}): Promise<Result> {
    const result = await this.call('userService', { action, ...data });
    if (result.token) this.token = result.token;
    return result;
  }

  async captcha(action: string, data: object = {}): Promise<Result> {
    const body = JSON.stringify({ scene: 'login', ...data });
    return (await this.post(`/api/captcha/${action}`, body)).json() as Promise<Result>;
  }

  async solveCaptcha(): Promise<void> {
    await this.captcha('getImageCaptcha', { deviceId: this.deviceId });
    await this.captcha('verify', { captcha: this.server.captchaAnswer });
  }

  /** Has a code sent to a phone number or an e-mail address and gives it. */
  async receiveCode(address: string): Promise<string> {
    if (!this.token) await this.solveCaptcha();
    const { deviceId } = this;
    const { code, message } = address.includes('@')
      ? await this.call('sendEmailCode', { email: address, deviceId })
      : await this.call('sendSmsCode', { phone: address, deviceId });
    if (code !== 200) throw new Error(message);
    return this.server.lastCode(address) as string;
  }

  verify(address: string, code: string): Promise<Result> {
    const { deviceId } = this;
    return address.includes('@')
      ? this.call('verifyEmailCode', { email: address, code, deviceId })
      : this.call('verifySmsCode', { phone: address, code, deviceId });
  }

  register(address: string, data: object = {}): Promise<Result> {
    const contact = address.includes('@') ? { email: address } : { tel: address };
    const { deviceId } = this;
    return this.user('register', { ...contact, deviceId, ...data });
  }

  /** The whole sign-in by code; a new address makes a new account. */
  async signIn(address = newPhone(), data?: object): Promise<Result> {
    this.token = '';
    await this.verify(address, await this.receiveCode(address));
    return this.register(address, data);
  }

  async signInWithPassword(userId: string, password: string): Promise<Result> {
    await this.solveCaptcha();
    const { deviceId } = this;
    return this.user('verifyPassword', { userId, password, deviceId });
  }
}

/** A server whose clock goes on with every look at it, and two users who have signed in. */
export async function startWithMembers() {
  let time = Date.now();
  const server = await startTestServer({ now: () => ++time });
  const anna = new TestDevice(server);
  const bo = new TestDevice(server);
  await anna.signIn();
  await bo.signIn();
  return { server, anna, bo };
}
