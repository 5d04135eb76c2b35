/* Keeps the app itself on the phone, so that it also opens without a network. */
const CACHE = 'tarmelo-__VERSION__';
const FILES = __FILES__;
/* Faces, sounds and each language's texts: only those in use are kept. */
const OTHERS = __OTHERS__;

/** The name that a file has in every version: that of a catalogue ends with what is in it. */
const nameOf = (url) =>
  new URL(url, self.location).pathname.replace(/^(\/assets\/catalogues\/[^.]+).*/, '$1');

async function filesInUse() {
  const kept = await Promise.all(
    (await caches.keys()).map(async (name) => (await caches.open(name)).keys()),
  );
  const names = new Set(kept.flat().map(({ url }) => nameOf(url)));
  return OTHERS.filter((path) => names.has(nameOf(path)));
}

/** All of this version or nothing: a server that is being renewed may give another one's page. */
async function keepApp() {
  const cache = await caches.open(CACHE);
  await cache.addAll([...FILES, ...(await filesInUse())]);
  const page = await (await cache.match('/')).text();
  const missing = page.match(/\/assets\/[^"]+/g).filter((path) => !FILES.includes(path));
  if (missing.length > 0) throw new Error(`The page is of another version: ${missing}`);
}

/* A newer version waits until no page of the older one is open: that one still needs its files. */
self.addEventListener('install', (event) => event.waitUntil(keepApp()));

async function takeOver() {
  const older = (await caches.keys()).filter((name) => /^tarmelo-/.test(name) && name !== CACHE);
  await Promise.all(older.map((name) => caches.delete(name)));
  await self.clients.claim();
}

self.addEventListener('activate', (event) => event.waitUntil(takeOver()));

/** How long the network may take for something that is kept: one that is there may be dead. */
const PATIENCE = 1000;

/** What the network has now; fails unless all of it comes in time. */
async function askAgain(request) {
  const response = await fetch(request, { signal: AbortSignal.timeout(PATIENCE) });
  if (!response.ok) throw new Error(`The server answers ${response.status}`);
  return new Response(await response.blob(), response);
}

/** A server that was renewed has each language's texts under a newer name; they serve as well. */
async function fetchTexts(request) {
  const response = await fetch(request);
  const name = nameOf(request.url);
  if (response.status !== 404 || !name.startsWith('/assets/catalogues/')) return response;
  const newer = await (await fetch('/sw.js')).text();
  const [path] = newer.match(new RegExp(`${name}\\.[^"]+`)) ?? [];
  return path ? fetch(path) : response;
}

/**
 * The build names its assets after what is in them, so a kept one is right. All else is asked for
 * again, but what is kept stays as it is: it changes with the whole version.
 */
async function answer(event, path) {
  const { request } = event;
  const cache = await caches.open(CACHE);
  const kept = await cache.match(path === '/index.html' ? '/' : request);
  if (kept) return path.startsWith('/assets/') ? kept : askAgain(request).catch(() => kept);
  const response = await fetchTexts(request);
  if (response.status === 200 && /^\/(assets|static)\//.test(path)) {
    // A full store only loses the copy.
    event.waitUntil(cache.put(request, response.clone()).catch(() => undefined));
  }
  return response;
}

self.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url);
  const ours = origin === self.location.origin && event.request.method === 'GET';
  if (ours && !pathname.startsWith('/api/') && !pathname.startsWith('/content/')) {
    event.respondWith(answer(event, pathname));
  }
});
