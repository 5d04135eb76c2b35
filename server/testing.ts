import { mkdtemp, rm } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { makeAdministrator } from './accounts/users';
import { createApp, type AppOptions } from './app';
import { drawCaptcha } from './captcha/captcha';
import { openDatabase } from './database';
import { settings } from './settings';

export interface TestServer {
  url: string;
  dataDir: string;
  /** What every captcha of this server shows. */
  captchaAnswer: string;
  /** The code that was last sent to a phone number or e-mail address. */
  lastCode: (address: string) => string | undefined;
  makeAdministrator: (id: string) => Promise<boolean>;
  stop: () => Promise<void>;
}

const CAPTCHA = 'KEY7';

/**
 * A server of a test's own: a free port, an empty database, a captcha whose answer is known, and a
 * sender that keeps the codes.
 */
export async function startTestServer(
  options: Partial<Omit<AppOptions, 'dataDir'>> = {},
): Promise<TestServer> {
  const dataDir = await mkdtemp(join(tmpdir(), 'tarmelo-'));
  const sent = new Map<string, string>();
  const app = await createApp({
    dataDir,
    contentDir: settings.contentDir,
    webDir: settings.webDir,
    captcha: () => ({ answer: CAPTCHA, image: drawCaptcha(CAPTCHA) }),
    sender: async (_, address, code) => void sent.set(address, code),
    ...options,
  });
  await app.listen({ port: 0, host: '127.0.0.1' });
  return {
    url: `http://127.0.0.1:${(app.server.address() as AddressInfo).port}`,
    dataDir,
    captchaAnswer: CAPTCHA,
    lastCode: (address) => sent.get(address),
    async makeAdministrator(id) {
      const db = openDatabase(dataDir);
      try {
        return await makeAdministrator(db, id);
      } finally {
        await db.destroy();
      }
    },
    async stop() {
      await app.close();
      await rm(dataDir, { recursive: true, force: true });
    },
  };
}
