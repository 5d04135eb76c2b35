/* Keeps the app itself on the phone, so that it also opens without a network. */
const CACHE = 'tarmelo-__VERSION__';
const FILES = __FILES__;

self.addEventListener('install', (event) => {
  event.waitUntil(
    caches
      .open(CACHE)
      .then((cache) => cache.addAll(FILES))
      .then(() => self.skipWaiting()),
  );
});

self.addEventListener('activate', (event) => {
  event.waitUntil(
    caches
      .keys()
      .then((names) =>
        Promise.all(names.filter((name) => name !== CACHE).map((name) => caches.delete(name))),
      )
      .then(() => self.clients.claim()),
  );
});

/** Files whose address never means another content. */
const isLasting = (path) => path.startsWith('/assets/') || path.startsWith('/static/');

async function answer(request, path) {
  const cache = await caches.open(CACHE);
  if (isLasting(path)) {
    const kept = await cache.match(request);
    if (kept) return kept;
  }
  try {
    const response = await fetch(request);
    if (isLasting(path) && response.status === 200) await cache.put(request, response.clone());
    return response;
  } catch (error) {
    const kept = await cache.match(path === '/index.html' ? '/' : request);
    if (kept) return kept;
    throw error;
  }
}

self.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url);
  const ours = origin === self.location.origin && event.request.method === 'GET';
  if (ours && !pathname.startsWith('/api/') && !pathname.startsWith('/content/')) {
    event.respondWith(answer(event.request, pathname));
  }
});
