/* Keeps the app itself on the phone, so that it also opens without a network. */
const CACHE = 'tarmelo-__VERSION__';
const FILES = __FILES__;
/* Each language's texts, /assets/catalogues/<code>.<hash>.js: only those in use are kept. */
const CATALOGUES = __CATALOGUES__;

const languageOf = (url) => /\/assets\/catalogues\/([^.]+)/.exec(url)?.[1];

async function languagesInUse() {
  const kept = await Promise.all(
    (await caches.keys()).map(async (name) => (await caches.open(name)).keys()),
  );
  return new Set(kept.flat().map(({ url }) => languageOf(url)));
}

async function keepApp() {
  const inUse = await languagesInUse();
  const texts = CATALOGUES.filter((path) => inUse.has(languageOf(path)));
  await (await caches.open(CACHE)).addAll([...FILES, ...texts]);
}

/* A newer version waits until no page of the older one is open: that one still needs its files. */
self.addEventListener('install', (event) => event.waitUntil(keepApp()));

async function takeOver() {
  const older = (await caches.keys()).filter((name) => /^tarmelo-/.test(name) && name !== CACHE);
  await Promise.all(older.map((name) => caches.delete(name)));
  await self.clients.claim();
}

self.addEventListener('activate', (event) => event.waitUntil(takeOver()));

/**
 * The build names its assets after what is in them, so a kept one is right. All else is asked for
 * again, and the kept copy serves without a network.
 */
async function answer(event, path) {
  const { request } = event;
  const cache = await caches.open(CACHE);
  const kept = await cache.match(path === '/index.html' ? '/' : request);
  if (kept && path.startsWith('/assets/')) return kept;
  try {
    const response = await fetch(request);
    if (response.status === 200 && /^\/(assets|static)\//.test(path)) {
      // A full store only loses the copy.
      event.waitUntil(cache.put(request, response.clone()).catch(() => undefined));
    }
    return response;
  } catch (error) {
    if (kept) return kept;
    throw error;
  }
}

self.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url);
  const ours = origin === self.location.origin && event.request.method === 'GET';
  if (ours && !pathname.startsWith('/api/') && !pathname.startsWith('/content/')) {
    event.respondWith(answer(event, pathname));
  }
});
