import { http } from './http';
import { excuseSilence } from './silence';

export interface SystemInfo {
  /** The device's language tag, such as "en-GB"; may be empty. */
  language: string;
  /** The tags of all languages that its user has chosen, the preferred one first. */
  languages: readonly string[];
  platform: 'web';
  osName: string;
  screenWidth: number;
  screenHeight: number;
  /** Height of the status bar in px; the web build has none of its own. */
  statusBarHeight: number;
}

export function getSystemInfo(): SystemInfo {
  return {
    language: navigator.language ?? '',
    languages: navigator.languages ?? [navigator.language ?? ''],
    platform: 'web',
    osName: /Android/.test(navigator.userAgent)
      ? 'Android'
      : /iP(hone|ad)/.test(navigator.userAgent)
        ? 'iOS'
        : 'other',
    screenWidth: innerWidth,
    screenHeight: innerHeight,
    statusBarHeight: 0,
  };
}

/** Ends the app where the device allows it. A web page can't end itself. */
export function quit(): boolean {
  return false;
}

/** Reloads the app at an address; everything that was under way in it ends. */
export function restart(url: string): void {
  history.replaceState(null, '', `#${url}`);
  location.reload();
}

/** Screens may ask for vibration; this app never vibrates. */
export function disableVibration(): void {
  try {
    Object.defineProperty(navigator, 'vibrate', { value: () => false, configurable: true });
  } catch {
    // Some browsers don't let it be replaced; no screen calls it anyway.
  }
}

/**
 * Lets buttons change their colour under a finger: Safari shows that only in pages that listen to
 * touches.
 */
export function showTouches(): void {
  document.addEventListener('touchstart', () => {}, { passive: true });
}

/** The address that the app itself was loaded from. */
export const appOrigin = (): string => (typeof location === 'undefined' ? '' : location.origin);

/** Tells the document which language it is in, and in which direction it is read. */
export function setDocumentLanguage(code: string, rightToLeft: boolean): void {
  const root = document.documentElement;
  root.lang = code;
  root.dir = rightToLeft ? 'rtl' : 'ltr';
  root.classList.remove(...[...root.classList].filter((name) => name.startsWith('lang-')));
  if (rightToLeft) root.classList.add('lang-ar', `lang-${code}`);
}

const DAY = 86_400_000;

/** Keeps the app itself on the device, so that it opens at once, also without a network. */
export async function keepAppOnDevice(): Promise<void> {
  if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return;
  const { serviceWorker } = navigator;
  serviceWorker.addEventListener('controllerchange', keepWhatIsShown);
  const kept = await serviceWorker.register('/sw.js').catch(() => undefined);
  // On a slow line the first copy of the app leaves nothing for what the user waits for.
  const first = kept?.active ? undefined : kept?.installing;
  if (first) excuseSilence(() => first.state === 'installing');
  // The browser looks for a newer version by itself, but only when the app is opened.
  let lookedAt = Date.now();
  document.addEventListener('visibilitychange', async () => {
    if (document.hidden || Math.abs(Date.now() - lookedAt) < DAY) return;
    try {
      await kept?.update();
      lookedAt = Date.now();
    } catch {
      // There is no network: the next return looks again.
    }
  });
}

/** Loads fonts, pictures and texts again that came before the service worker could keep them. */
function keepWhatIsShown(): void {
  const loaded = performance.getEntriesByType('resource').map(({ name }) => name);
  for (const url of new Set(loaded)) {
    const { origin, pathname } = new URL(url);
    const isOurs = origin === location.origin;
    if (isOurs && /^\/(static|assets\/catalogues)\//.test(pathname)) {
      void fetch(url).catch(() => undefined);
    }
  }
}

const codeOf = (page: Document) =>
  page.querySelector('script[type=module][src^="/assets/"]')?.getAttribute('src');

/** Whether the app would start in another version than the one that runs. */
export async function hasNewerVersion(): Promise<boolean> {
  const { body } = await http.text('/', { timeout: 3000, mayBePage: true });
  const next = codeOf(new DOMParser().parseFromString(body ?? '', 'text/html'));
  return next !== undefined && next !== codeOf(document);
}

/** Resolves when the browser has painted the current state. */
export const afterPaint = (): Promise<void> =>
  new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

const QUIET = 600;

/** Runs something when the network has been quiet for a moment, or after `latest` milliseconds. */
export function whenQuiet(run: () => void, latest: number): void {
  const end = performance.now() + latest;
  const check = () => {
    const now = performance.now();
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const last = Math.max(0, ...loaded.map(({ responseEnd }) => responseEnd));
    if (now >= end || now - last > QUIET) run();
    else setTimeout(check, QUIET / 2);
  };
  setTimeout(check, QUIET);
}
