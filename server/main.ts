import { readdir } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { createSender, type CodeSender } from './accounts/sender';
import { createApp } from './app';
import { missingFile } from './database';
import { speakThere } from './speech/speaker';
import { settings } from './settings';
import { translateThere } from './translator';

const { port, host, codes, speechUrl, translation, ...options } = settings;

function end(reason: string): never {
  console.error(reason);
  process.exit(1);
}

function findSender(): CodeSender {
  try {
    return createSender(codes);
  } catch (error) {
    return end((error as Error).message);
  }
}

/** A disk that isn't mounted leaves an empty folder, and the site would start empty without a word. */
async function nameWhatIsMissing(): Promise<void> {
  const { dataDir, databaseUrl, contentDir } = options;
  const database = missingFile(dataDir, databaseUrl);
  if (database) {
    console.error(
      `A new database begins: ${database}. If there was one before, check TARMELO_DATA and its disk.`,
    );
  }
  const content = await readdir(contentDir).catch(() => []);
  if (!content.length) {
    console.error(`There are no words in ${resolve(contentDir)}. Check TARMELO_CONTENT.`);
  }
}

const sender = findSender();
await nameWhatIsMissing();
const app = await createApp({
  ...options,
  sender,
  ...(speechUrl && { speaker: speakThere(speechUrl) }),
  translator: translation.url ? translateThere(translation.url, translation.key) : undefined,
});

/** How long a call may hold up the end, in milliseconds. */
const LAST_CALLS = 20_000;

let closing: Promise<void> | undefined;
function close(): void {
  // The system and npm both pass on a Ctrl-C: the second one must not cut the end short.
  closing ??= app.close().then(() => process.exit(0));
  setTimeout(() => process.exit(1), LAST_CALLS).unref();
}
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, close);

try {
  await app.listen({ port, host });
  // Port 0 is any that is free.
  const { port: taken } = app.server.address() as AddressInfo;
  console.log(`Tarmelo runs at http://localhost:${taken}`);
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
  end(`Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`);
}
