/**
 * How long callers wait while 200 people use the app at once: they open it, sign in, look up words
 * and save. The calls come from a process of their own. `postgres` measures a server on a PostgreSQL,
 * `postgres 3` three servers that share one.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import { TestDevice } from '../server/testDevice';
import { startTestServer, type TestServer } from '../server/testing';
import { startPostgres } from '../server/testPostgres';

const PEOPLE = 200;
const DURATION = 15_000;
/** One visit of this many begins with a password, which takes a processor long to check. */
const PASSWORD_EVERY = 20;
const PASSWORD = 'a long password 7';

interface Load {
  urls: string[];
  captchaAnswer: string;
  tokens: string[];
}

const name = (person: number): string => `person_${person}`;
const self = fileURLToPath(import.meta.url);

/** Starts another server beside the first one, in a process of its own. */
async function startBeside({ dataDir, databaseUrl }: TestServer) {
  const server = fork(self, ['serve']);
  server.send({ dataDir, databaseUrl });
  const [url] = (await once(server, 'message')) as [string];
  return { url, stop: () => server.kill() };
}

async function measure(servers: number): Promise<void> {
  const server = await startTestServer();
  const others = await Promise.all(Array.from({ length: servers - 1 }, () => startBeside(server)));
  const people = Array.from({ length: PEOPLE }, async (_, person) => {
    const device = new TestDevice(server);
    await device.signIn(`138${String(person).padStart(8, '0')}`, { userId: name(person) });
    await device.user('updateProfile', { userData: { password: PASSWORD } });
    return device.token;
  });
  const tokens = await Promise.all(people);
  const callers = fork(self, ['call']);
  const urls = [server, ...others].map(({ url }) => url);
  callers.send({ urls, captchaAnswer: server.captchaAnswer, tokens } satisfies Load);
  await once(callers, 'exit');
  for (const other of others) other.stop();
  await server.stop();
}

async function call({ urls, captchaAnswer, tokens }: Load): Promise<void> {
  const times = new Map<string, number[]>();
  let failed = 0;

  async function timed(what: string, answer: Promise<object>): Promise<void> {
    const start = performance.now();
    const { code = 0, errCode = 0, status = 200 } = (await answer) as Record<string, number>;
    if (code || errCode || status !== 200) failed++;
    const taken = times.get(what) ?? [];
    taken.push(performance.now() - start);
    times.set(what, taken);
  }

  const end = performance.now() + DURATION;
  const people = tokens.map(async (token, person) => {
    const server = { url: urls[person % urls.length], captchaAnswer } as TestServer;
    for (let visit = person; performance.now() < end; visit++) {
      // Each visit comes from an address of its own, so that the limits let it pass.
      const device = new TestDevice(server);
      device.token = token;
      await timed(
        'page',
        fetch(server.url).then(async (page) => (await page.text(), page)),
      );
      await timed('captcha', device.captcha('getImageCaptcha'));
      await timed('captcha answer', device.captcha('verify', { captcha: captchaAnswer }));
      if (visit % PASSWORD_EVERY === 0) {
        const userId = name(person);
        const data = { userId, password: PASSWORD, deviceId: `bench_${person}` };
        const signIn = device.user('verifyPassword', data);
        await timed('password', signIn);
        token = (await signIn).token ?? token;
        device.token = token;
      }
      await timed('profile', device.user('getProfile'));
      const search = { language: 'jiaguwen', word: '人' };
      await timed('search', device.call('vocabService', { action: 'searchVocab', ...search }));
      await timed('save', device.user('updateLastCompletedLevel', { levelId: `${visit}` }));
    }
  });
  await Promise.all(people);

  const all = [...times.values()].flat();
  const perSecond = Math.round((all.length / DURATION) * 1000);
  console.log(`${PEOPLE} people at once: ${perSecond} calls a second, ${failed} failed`);
  for (const [what, taken] of [...times, ['all', all] as const]) {
    taken.sort((a, b) => a - b);
    const [median, most, longest] = [0.5, 0.99, 1].map((share) =>
      taken[Math.ceil(share * taken.length) - 1]?.toFixed(0),
    );
    console.log(`${what}: median ${median} ms, 99th percentile ${most} ms, longest ${longest} ms`);
  }
}

const [, , what, servers = '1'] = process.argv;
if (what === 'call') {
  process.once('message', (load: Load) => void call(load).then(() => process.disconnect()));
} else if (what === 'serve') {
  process.once('message', async (beside: TestServer) => {
    process.send?.((await startTestServer({ beside })).url);
  });
} else if (what === 'postgres') {
  process.env.TARMELO_TEST_POSTGRES = 'postgres://bench:bench@127.0.0.1:54330/postgres';
  const stop = await startPostgres(process.env.TARMELO_TEST_POSTGRES);
  await measure(Number(servers));
  await stop();
} else {
  await measure(1);
}
