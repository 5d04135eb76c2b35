import { once } from 'node:events';
import { createServer as createHttpServer } from 'node:http';
import { createServer, type AddressInfo, type Server } from 'node:net';
import { text } from 'node:stream/consumers';
import { afterEach, expect, it, vi } from 'vitest';
import { HOUR } from '../time';
import { createSender } from './sender';

const servers: Server[] = [];
afterEach(() => {
  servers.splice(0).forEach((server) => server.close());
  vi.restoreAllMocks();
});

async function listen(server: Server): Promise<string> {
  servers.push(server.listen(0, '127.0.0.1'));
  await once(server, 'listening');
  return `127.0.0.1:${(server.address() as AddressInfo).port}`;
}

it('sends a code for a phone to the SMS service, and passes on its reason for a refusal', async () => {
  const asked: unknown[] = [];
  let status = 200;
  const service = createHttpServer(async (request, response) => {
    asked.push([request.headers.authorization, JSON.parse(await text(request))]);
    response.writeHead(status).end('{"message":"短信余额不足"}');
  });
  const send = createSender({ smsUrl: `http://${await listen(service)}`, smsToken: 'key' });
  await send('phone', '13800000001', '123456');
  expect(asked).toEqual([['Bearer key', { phone: '13800000001', code: '123456' }]]);
  status = 402;
  await expect(send('phone', '13800000001', '123456')).rejects.toThrow('短信余额不足');
});

it('tells the log once an hour why no SMS arrive, whatever else goes wrong', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const clock = vi.spyOn(Date, 'now').mockReturnValue(10 * HOUR);
  let message = '';
  const service = createHttpServer((_, response) =>
    response.writeHead(402).end(JSON.stringify({ message })),
  );
  const send = createSender({ smsUrl: `http://${await listen(service)}` });
  const fail = async (reason: string) => {
    message = reason;
    await expect(send('phone', '13800000001', '123456')).rejects.toThrow(reason);
  };
  for (const number of [13800000001, 13800000002]) await fail(`号码${number}无效`);
  for (let n = 0; n < 2; n++) await fail('短信余额不足');
  expect(log).toHaveBeenCalledTimes(2);
  expect(log.mock.lastCall?.[1]).toContain('短信余额不足');
  clock.mockReturnValue(11 * HOUR);
  await fail('短信余额不足');
  expect(log).toHaveBeenCalledTimes(3);
});

it.each([
  ['phone', { smtpUrl: 'smtp://127.0.0.1:1' }, '请使用邮箱'],
  ['email', { smsUrl: 'http://127.0.0.1:1' }, '请使用手机号'],
] as const)(
  'names the other way where codes by %s are not set up',
  async (channel, settings, way) => {
    const log = vi.spyOn(console, 'error').mockReturnValue();
    const send = createSender(settings);
    await expect(send(channel, 'anna', '123456')).rejects.toThrow(way);
    expect(log.mock.calls.flat().join()).not.toMatch(/anna|123456/);
  },
);

it('sends a code for an e-mail address to the mail server', async () => {
  let received = '';
  const mailServer = createServer((socket) => {
    let inMessage = false;
    socket.write('220 ready\r\n');
    socket.on('data', (data) => {
      received += data;
      const ends = inMessage && received.endsWith('\r\n.\r\n');
      if (inMessage && !ends) return;
      inMessage = data.toString().startsWith('DATA');
      socket.write(inMessage ? '354 go on\r\n' : '250 fine\r\n');
    });
  });
  const smtpUrl = `smtp://${await listen(mailServer)}`;
  const send = createSender({ smtpUrl, mailFrom: 'Tarmelo <a@example.com>' });
  await send('email', 'ayi@example.com', '654321');
  expect(received).toContain('RCPT TO:<ayi@example.com>');
  expect(received).toContain('654321');
});

it.each(['', '220 ready\r\n'])(
  'gives up a mail server that falls silent after %j, which would hold the code for minutes',
  async (greeting) => {
    vi.spyOn(console, 'error').mockReturnValue();
    const silent = createServer((socket) => void socket.on('error', () => {}).write(greeting));
    const send = createSender({ smtpUrl: `smtp://${await listen(silent)}` }, 200);
    const start = performance.now();
    await expect(send('email', 'ayi@example.com', '1')).rejects.toThrow(/^验证码发送失败/);
    expect(performance.now() - start).toBeLessThan(5000);
  },
);

it('tells the user of a failure without its details, which stay in the log', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const send = createSender({ smtpUrl: 'smtp://127.0.0.1:1' });
  await expect(send('email', 'ayi@example.com', '1')).rejects.toThrow(/^验证码发送失败/);
  expect(log).toHaveBeenCalledOnce();
});
