import { execFile } from 'node:child_process';
import { fileURLToPath } from 'node:url';

/** Speaks a text and gives a WAV file; null when there is no voice for the language. */
export type Speaker = (language: string, text: string) => Promise<Buffer | null>;

const PROGRAM = fileURLToPath(new URL('speak.mjs', import.meta.url));
const VOICES = new Set(['vi', 'yue']);
const LIMITS = { timeout: 20_000, maxBuffer: 16 * 1024 * 1024 };

/** A program on this machine. The package that it needs is optional: without it nobody speaks. */
export const speakHere: Speaker = (language, text) =>
  new Promise((resolve, reject) => {
    if (!VOICES.has(language)) return resolve(null);
    const program = execFile(
      process.execPath,
      [PROGRAM, language],
      { ...LIMITS, encoding: 'buffer' },
      (error, clip) => (error ? reject(error) : resolve(clip.length > 0 ? clip : null)),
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
    const clip = Buffer.from(await response.arrayBuffer());
    if (clip.toString('latin1', 0, 4) === 'RIFF') return clip;
    throw new Error('The speech service answered without a sound.');
  };
