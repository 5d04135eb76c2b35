import { execFile } from 'node:child_process';
import { fileURLToPath } from 'node:url';

/** Speaks a text and gives a WAV file; null when there is no voice for the language. */
export type Speaker = (language: string, text: string) => Promise<Buffer | null>;

const PROGRAM = fileURLToPath(new URL('speak.mjs', import.meta.url));
const VOICES = new Set(['vi', 'yue']);
const LIMITS = { timeout: 20_000, maxBuffer: 16 * 1024 * 1024 };

/** A program on this machine. The package that it needs is optional: without it nobody speaks. */
export const speakHere: Speaker = (language, text) =>
  new Promise((resolve) => {
    if (!VOICES.has(language)) return resolve(null);
    const program = execFile(
      process.execPath,
      [PROGRAM, language],
      { ...LIMITS, encoding: 'buffer' },
      (error, clip) => resolve(error || clip.length === 0 ? null : clip),
    );
    program.stdin?.on('error', () => {});
    program.stdin?.end(text);
  });

/** A speech service gets `{language, text}` as JSON and answers with a WAV file, or with 404. */
export const speakThere =
  (service: string): Speaker =>
  async (language, text) => {
    const response = await fetch(service, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ language, text }),
      signal: AbortSignal.timeout(LIMITS.timeout),
    });
    if (response.status === 404) return null;
    if (!response.ok) throw new Error(`The speech service answered ${response.status}.`);
    return Buffer.from(await response.arrayBuffer());
  };

/** Lets two texts be spoken at a time; the others wait for their turn. */
export function inTurn(speak: Speaker, atOnce = 2): Speaker {
  let speaking = 0;
  const waiting: (() => void)[] = [];
  return async (language, text) => {
    if (speaking >= atOnce) await new Promise<void>((go) => waiting.push(go));
    else speaking++;
    try {
      return await speak(language, text);
    } finally {
      const next = waiting.shift();
      if (next) next();
      else speaking--;
    }
  };
}
