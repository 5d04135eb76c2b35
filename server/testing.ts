import { mkdtemp, rm } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { makeAdministrator } from './accounts/users';
import { createApp, type AppOptions } from './app';
import { drawCaptcha } from './captcha/captcha';
import { openDatabase, type Db } from './database';
import { newPostgres } from './testPostgres';
import { settings } from './settings';

export interface TestServer {
  url: string;
  dataDir: string;
  databaseUrl?: string;
  /** What every captcha of this server shows. */
  captchaAnswer: string;
  /** The code that was last sent to a phone number or e-mail address. */
  lastCode: (address: string) => string | undefined;
  makeAdministrator: (id: string) => Promise<boolean>;
  /** Opens a further connection to the server's data, which the test has to close. */
  openDatabase: () => Db;
  stop: () => Promise<void>;
}

interface TestOptions extends Partial<Omit<AppOptions, 'dataDir'>> {
  /** A server whose folder and database the new one shares. */
  beside?: TestServer;
}

const CAPTCHA = 'KEY7';

/**
 * A server of a test's own: a free port, an empty database, a captcha whose answer is known, and a
 * sender that keeps the codes.
 */
export async function startTestServer({
  beside,
  ...options
}: TestOptions = {}): Promise<TestServer> {
  const dataDir = beside?.dataDir ?? (await mkdtemp(join(tmpdir(), 'tarmelo-')));
  const databaseUrl = beside?.databaseUrl ?? options.databaseUrl ?? (await newPostgres());
  const sent = new Map<string, string>();
  const app = await createApp({
    dataDir,
    databaseUrl,
    contentDir: settings.contentDir,
    webDir: settings.webDir,
    captcha: () => ({ answer: CAPTCHA, image: drawCaptcha(CAPTCHA) }),
    sender: async (_, address, code) => void sent.set(address, code),
    freeSpace: async () => Infinity,
    ...options,
  });
  await app.listen({ port: 0, host: '127.0.0.1' });
  return {
    url: `http://127.0.0.1:${(app.server.address() as AddressInfo).port}`,
    dataDir,
    databaseUrl,
    captchaAnswer: CAPTCHA,
    lastCode: (address) => sent.get(address),
    async makeAdministrator(id) {
      const db = openDatabase(dataDir, databaseUrl);
      try {
        return await makeAdministrator(db, id);
      } finally {
        await db.destroy();
      }
    },
    openDatabase: () => openDatabase(dataDir, databaseUrl),
    async stop() {
      await app.close();
      await rm(dataDir, { recursive: true, force: true });
    },
  };
}
