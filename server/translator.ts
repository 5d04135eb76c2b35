export interface Translator {
  /** From one language to another, both named as the app names them. */
  translate: (text: string, from: string, to: string) => Promise<string>;
  /** Which of these languages it reads. */
  readable: (languages: readonly string[]) => Promise<string[]>;
}

/** The names of Simplified Chinese at such services, the most exact one first. */
const SIMPLIFIED = ['zh-Hans', 'zh-CN', 'zh'];
const TIME_LIMIT = 30_000;

/** A service that speaks LibreTranslate's interface. */
export function translateThere(url: string, key?: string, timeLimit = TIME_LIMIT): Translator {
  const base = url.replace(/\/+$/, '');
  let known: ReadonlySet<string> | undefined;

  /** The codes of the service's languages; empty while it gives no list of them. */
  async function languages(signal = AbortSignal.timeout(timeLimit)): Promise<ReadonlySet<string>> {
    if (known) return known;
    const response = await fetch(`${base}/languages`, { signal });
    const listed = response.ok ? ((await response.json()) as { code: string }[]) : [];
    const codes = new Set(listed.map(({ code }) => code));
    // After a 404 there is no list and won't be; after another error there may be one later.
    if (response.ok || response.status === 404) known = codes;
    return codes;
  }

  async function readable(asked: readonly string[]): Promise<string[]> {
    const codes = await languages();
    return asked.filter((code) => codes.size === 0 || codes.has(code));
  }

  async function translate(text: string, from: string, to: string): Promise<string> {
    const signal = AbortSignal.timeout(timeLimit);
    const codes = await languages(signal);
    const simplified = SIMPLIFIED.find((name) => codes.has(name)) ?? 'zh';
    const [source, target] = [from, to].map((code) => (code === 'zh-CHS' ? simplified : code));
    const response = await fetch(`${base}/translate`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ q: text, source, target, format: 'text', api_key: key }),
      signal,
    });
    if (!response.ok) throw new Error(`The translation service answered ${response.status}.`);
    const { translatedText } = (await response.json()) as { translatedText?: unknown };
    if (typeof translatedText === 'string' && translatedText.trim()) return translatedText;
    throw new Error('The translation service answered without a translation.');
  }

  return { translate, readable };
}
