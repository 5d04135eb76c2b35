import { http } from './http';
import { FILE_PATIENCE, watchSilence } from './silence';

type Load<Code> = () => Promise<Code>;

/** The files that are here or on their way, by their paths; this one came with the app's start. */
const asked = new Map([[new URL(import.meta.url).pathname, Promise.resolve()]]);

const isCode = (file?: Blob | null) => /javascript|css/.test(file?.type ?? '');

/**
 * Asks for a file as the browser does, and gives up where nobody answers. Whoever watches each part arrive, as `http`
 * does, holds up a slow phone by 50 ms a screen.
 */
async function ask(path: string): Promise<Blob | undefined> {
  const transfer = new AbortController();
  const silence = watchSilence(FILE_PATIENCE, () => transfer.abort());
  try {
    const answer = await fetch(path, { signal: transfer.signal });
    // The whole file, which is small, may take as long as four silences.
    silence.broken(4);
    return answer.ok ? await answer.blob() : undefined;
  } catch {
    return undefined;
  } finally {
    silence.over();
  }
}

/** Brings a file into the browser's own store, or throws. One that was lost, or a web page in its place, comes anew. */
async function fetchFile(path: string): Promise<void> {
  if (isCode(await ask(path)) || isCode(await http.blob(path, { cache: 'reload' }))) return;
  throw new Error(`Not to be had now: ${path}`);
}

async function applyStyles(path: string): Promise<void> {
  if (document.querySelector(`link[rel=stylesheet][href="${path}"]`)) return;
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: path });
  document.head.append(link);
  await new Promise((resolve, reject) => {
    link.onload = resolve;
    link.onerror = () => reject(new Error(`These styles were lost: ${path}`));
  }).catch((reason) => {
    link.remove();
    throw reason;
  });
}

/** The service worker stores the page last: with it the phone keeps the app, but for some languages' texts. */
let isKept = false;
async function isOnPhone(path: string): Promise<boolean> {
  if (path.includes('/catalogues/') || !navigator.serviceWorker?.controller) return false;
  isKept ||= Boolean(await caches.match('/').catch(() => undefined));
  return isKept;
}

async function bringFile(path: string): Promise<void> {
  if (!(await isOnPhone(path))) await fetchFile(path);
  if (path.endsWith('.css')) await applyStyles(path);
}

function bringOnce(path: string): Promise<void> {
  const coming = asked.get(path) ?? bringFile(path);
  asked.set(path, coming);
  coming.catch(() => asked.delete(path));
  return coming;
}

/**
 * Each `import()` of the app goes through this: the code is imported once all its `files` are here. Many
 * browsers never ask again for code that they have imported in vain, Safari not even after a reload.
 */
export async function bring<Code>(load: Load<Code>, files: readonly string[] = []): Promise<Code> {
  await Promise.all(files.map((file) => bringOnce(`/${file}`)));
  return load();
}
