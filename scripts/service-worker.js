/* Keeps the app itself on the phone, so that it opens at once, also without a network. */
const CACHE = 'tarmelo-__VERSION__';
const FILES = __FILES__;
/* Faces and each language's texts: only those in use are kept. */
const OTHERS = __OTHERS__;

/** The part of a file's path that every version has: a catalogue's name ends with a hash. */
const nameOf = (url) =>
  new URL(url, self.location).pathname.replace(/^(\/assets\/catalogues\/[^.]+).*/, '$1');

/** Whether a sign-in page or a proxy's fault, as a page, a text or JSON, came in place of a file. */
const isStray = (response, path) =>
  /text\/(html|plain)|\/json/.test(response.headers.get('content-type')) &&
  !/(\/|\.(html|txt|json))$/i.test(path);

const PATIENCE = 15;

/**
 * Ends a request for which nothing has arrived for some seconds. A slow one goes on, and so does one
 * that waits while `isExcused`. A phone that sleeps counts no seconds.
 */
function patient(seconds, isExcused = () => false) {
  const ending = new AbortController();
  let silent = 0;
  const timer = setInterval(() => {
    silent = isExcused() ? 0 : silent + 1;
    if (silent >= seconds) end();
  }, 1000);
  const over = () => clearInterval(timer);
  const end = () => {
    over();
    ending.abort();
  };
  const heard = (part, passedOn) => {
    silent = 0;
    passedOn.enqueue(part);
  };
  return {
    signal: ending.signal,
    over,
    end,
    /** The same response, each part of which breaks the silence. */
    watched(response) {
      silent = 0;
      const parts = new TransformStream({ transform: heard });
      return new Response(response.body?.pipeThrough(parts), response);
    },
  };
}

/** Fetches a file; the browser's own copy may be a web page that came in its place once. */
async function fetchFile(request, path, options) {
  const response = await fetch(request, options);
  return isStray(response, path) ? fetch(request, { ...options, cache: 'reload' }) : response;
}

async function filesInUse() {
  const kept = await Promise.all(
    (await caches.keys()).map(async (name) => (await caches.open(name)).keys()),
  );
  const names = new Set(kept.flat().map(({ url }) => nameOf(url)));
  return OTHERS.filter((path) => names.has(nameOf(path)));
}

/** Brings a whole file, or throws. */
async function bring(path, { signal, watched }) {
  const response = await fetchFile(path, path, { signal });
  const content = await watched(response).blob();
  if (!response.ok || isStray(response, path) || !content.size)
    throw new Error(`Not to be had now: ${path}`);
  return [path, new Response(content, response)];
}

/** Files that are brought at once. Browsers ask a server for six: the others are for what somebody opens meanwhile. */
const AT_ONCE = 3;

/** Brings all files, or throws: when one can't be had, or none of them moves any more. */
async function bringAll(paths) {
  const transfer = patient(2 * PATIENCE);
  const files = [];
  const left = paths.entries();
  async function bringNext() {
    for (const [place, path] of left) files[place] = await bring(path, transfer);
  }
  try {
    await Promise.all(Array.from({ length: AT_ONCE }, bringNext));
    return files;
  } finally {
    // If one has failed, the others would only use up the line.
    transfer.end();
  }
}

/** The page comes last: a version that has one is whole. */
async function store([page, ...files]) {
  const cache = await caches.open(CACHE);
  const put = ([path, response]) => cache.put(path, response.clone());
  await Promise.all(files.map(put));
  await put(page);
}

const MOMENT = 20_000;

const versions = async () => (await caches.keys()).filter((name) => /^tarmelo-/.test(name));
const remove = (names) => Promise.all(names.map((name) => caches.delete(name)));

/**
 * Keeps all files of this version or none: a server that is being renewed may mix two versions.
 * Nothing is stored, and no older version removed, before all of them are here.
 */
async function keepApp() {
  const others = await filesInUse().catch(() => []);
  const paths = ['/', ...FILES.filter((path) => path !== '/'), ...others];
  const files = await bringAll(paths);
  const page = await files[0][1].clone().text();
  const missing = page.match(/\/assets\/[^"]+/g)?.filter((path) => !FILES.includes(path));
  if (missing?.length !== 0) throw new Error(`The page is of another version: ${missing}`);
  try {
    await store(files);
  } catch (reason) {
    // A storage may refuse for a moment only.
    if (reason.name !== 'QuotaExceededError') await new Promise((go) => setTimeout(go, MOMENT));
    // A full phone has room for one version. If it hasn't, the app comes from the network.
    await versions()
      .then(remove)
      .then(() => store(files))
      .catch(() => caches.delete(CACHE))
      .catch(() => undefined);
  }
}

/** Removes older versions, save the last whole one (it has a page): open pages still need it. */
async function removeOlder() {
  const others = (await versions()).filter((name) => name !== CACHE);
  const pages = await Promise.all(others.map((cacheName) => caches.match('/', { cacheName })));
  const before = others.filter((_, place) => pages[place]).at(-1);
  await remove(others.filter((name) => name !== before));
}

/* A new version takes over at once: open pages go on, and the next one that opens is its own. */
self.addEventListener('install', (event) =>
  event.waitUntil(keepApp().then(() => self.skipWaiting())),
);
self.addEventListener('activate', (event) =>
  event.waitUntil(
    removeOlder()
      .catch(() => undefined)
      .then(() => self.clients.claim()),
  ),
);

/** Fetches a file. If a renewed server has texts under a newer name, these serve as well. */
async function fetchTexts(request, path, options) {
  const response = await fetchFile(request, path, options);
  const name = nameOf(request.url);
  if (response.status !== 404 || !name.startsWith('/assets/catalogues/')) return response;
  const newer = await (await fetch('/sw.js', options)).text();
  const [found] = newer.match(new RegExp(`${name}\\.[^"]+`)) ?? [];
  return found ? fetchFile(found, found, options) : response;
}

/**
 * Brings a whole file, and ends the request when nothing more of it arrives, so that the next tap asks
 * anew; but not while a newer version is on its way, which can fill a slow line.
 */
async function fetchInTime(request, path) {
  const transfer = patient(PATIENCE, () => Boolean(self.registration.installing));
  try {
    const response = await fetchTexts(request, path, { signal: transfer.signal });
    return new Response(await transfer.watched(response).blob(), response);
  } finally {
    transfer.over();
  }
}

/**
 * The kept file, if there is one. Assets may come from another version, whose open pages ask for its
 * own names; older workers have kept web pages in their place.
 */
async function findKept(request, path) {
  const own = await caches.match(request, { cacheName: CACHE });
  if (own || !path.startsWith('/assets/')) return own;
  const others = await Promise.all(
    (await caches.keys()).map((cacheName) => caches.match(request, { cacheName })),
  );
  return others.find((kept) => kept && !isStray(kept, path));
}

async function keep(request, response) {
  const cache = await caches.open(CACHE);
  await cache.put(request, response);
}

/** Gives the kept file without asking the server: it only changes with the version. */
async function answer(event, path) {
  const { request } = event;
  const isPage = /^\/(index\.html)?$/.test(path);
  // A browser that can't open its storage still has the network.
  const kept = await findKept(isPage ? '/' : request, path).catch(() => undefined);
  if (kept) return kept;
  if (!/^\/(assets|static)\//.test(path)) return fetch(request);
  const response = await (path.startsWith('/assets/') ? fetchInTime : fetchFile)(request, path);
  if (response.status === 200 && !isStray(response, path)) {
    // If the storage is full, only the copy is lost.
    event.waitUntil(keep(request, response.clone()).catch(() => undefined));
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
