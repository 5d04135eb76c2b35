/* Keeps the app itself on the phone, so that it opens at once, also without a network. */
const CACHE = 'tarmelo-__VERSION__';
const FILES = __FILES__;
/* Faces and each language's texts: only those in use are kept. */
const OTHERS = __OTHERS__;

/** The part of a file's path that every version has: a catalogue's name ends with a hash. */
const nameOf = (url) =>
  new URL(url, self.location).pathname.replace(/^(\/assets\/catalogues\/[^.]+).*/, '$1');

async function filesInUse() {
  const kept = await Promise.all(
    (await caches.keys()).map(async (name) => (await caches.open(name)).keys()),
  );
  const names = new Set(kept.flat().map(({ url }) => nameOf(url)));
  return OTHERS.filter((path) => names.has(nameOf(path)));
}

/** Keeps all files of this version or none: a server that is being renewed may mix two versions. */
async function keepApp() {
  const files = [...FILES, ...(await filesInUse())];
  // A server may go back to a version that some pages still have open.
  const isKnown = await caches.has(CACHE);
  const cache = await caches.open(CACHE);
  try {
    await cache.addAll(files);
    const page = await (await cache.match('/')).text();
    const missing = page.match(/\/assets\/[^"]+/g).filter((path) => !FILES.includes(path));
    if (missing.length > 0) throw new Error(`The page is of another version: ${missing}`);
  } catch (reason) {
    if (!isKnown) await caches.delete(CACHE);
    throw reason;
  }
}

/** Removes older versions, save the last whole one (it has a page): open pages still need it. */
async function takeOver() {
  const others = (await caches.keys()).filter((name) => /^tarmelo-/.test(name) && name !== CACHE);
  const pages = await Promise.all(others.map((cacheName) => caches.match('/', { cacheName })));
  const before = others.filter((_, place) => pages[place]).at(-1);
  await Promise.all(others.filter((name) => name !== before).map((name) => caches.delete(name)));
  await self.clients.claim();
}

/* A new version takes over at once: open pages go on, and the next one that opens is its own. */
self.addEventListener('install', (event) =>
  event.waitUntil(keepApp().then(() => self.skipWaiting())),
);
self.addEventListener('activate', (event) => event.waitUntil(takeOver()));

/** Fetches a file. If a renewed server has texts under a newer name, these serve as well. */
async function fetchTexts(request) {
  const response = await fetch(request);
  const name = nameOf(request.url);
  if (response.status !== 404 || !name.startsWith('/assets/catalogues/')) return response;
  const newer = await (await fetch('/sw.js')).text();
  const [path] = newer.match(new RegExp(`${name}\\.[^"]+`)) ?? [];
  return path ? fetch(path) : response;
}

/**
 * Gives the kept file if there is one, without asking the server: it only changes with the version.
 * Assets may come from the version before, whose open pages ask for its own names.
 */
async function answer(event, path) {
  const { request } = event;
  const cache = await caches.open(CACHE);
  const isPage = /^\/(index\.html)?$/.test(path);
  const place = path.startsWith('/assets/') ? caches : cache;
  const kept = await place.match(isPage ? '/' : request);
  if (kept) return kept;
  const response = await fetchTexts(request);
  if (response.status === 200 && /^\/(assets|static)\//.test(path)) {
    // If the storage is full, only the copy is lost.
    event.waitUntil(cache.put(request, response.clone()).catch(() => undefined));
  }
  return response;
}

self.addEventListener('fetch', (event) => {
  const { method, url, headers } = event.request;
  const { origin, pathname } = new URL(url);
  // Players ask for parts of a sound, and some of them don't take a whole file.
  const ours = origin === self.location.origin && method === 'GET' && !headers.has('range');
  if (ours && !pathname.startsWith('/api/') && !pathname.startsWith('/content/')) {
    event.respondWith(answer(event, pathname));
  }
});
