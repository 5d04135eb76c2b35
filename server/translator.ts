/** Translates a text from one language to another, both named as the app names them. */
export type Translator = (text: string, from: string, to: string) => Promise<string>;

/** What services call Simplified Chinese, the most exact name first. */
const SIMPLIFIED = ['zh-Hans', 'zh-CN', 'zh'];
const TIME_LIMIT = 30_000;

/** A service that speaks LibreTranslate's interface. */
export function translateThere(url: string, key?: string, timeLimit = TIME_LIMIT): Translator {
  const base = url.replace(/\/+$/, '');
  let simplified: string | undefined;

  /** The service is asked once; one that has no list of languages has the oldest name. */
  async function findSimplified(signal: AbortSignal): Promise<string> {
    const response = await fetch(`${base}/languages`, { signal });
    const languages = response.ok ? ((await response.json()) as { code: string }[]) : [];
    const codes = new Set(languages.map(({ code }) => code));
    return SIMPLIFIED.find((name) => codes.has(name)) ?? 'zh';
  }

  return async (text, from, to) => {
    const signal = AbortSignal.timeout(timeLimit);
    simplified ??= await findSimplified(signal);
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
  };
}
