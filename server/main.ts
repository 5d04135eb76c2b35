import type { AddressInfo } from 'node:net';
import { createSender } from './accounts/sender';
import { createApp } from './app';
import { speakThere } from './speech/speaker';
import { settings } from './settings';
import { translateThere } from './translator';

const { port, host, codes, speechUrl, translation, ...options } = settings;
const app = await createApp({
  ...options,
  sender: createSender(codes),
  ...(speechUrl && { speaker: speakThere(speechUrl) }),
  translator: translation.url ? translateThere(translation.url, translation.key) : undefined,
});

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void app.close().then(() => process.exit(0)));
}

try {
  await app.listen({ port, host });
  // Port 0 is any that is free.
  const { port: taken } = app.server.address() as AddressInfo;
  console.log(`Tarmelo runs at http://localhost:${taken}`);
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
  console.error(`Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`);
  process.exit(1);
}
