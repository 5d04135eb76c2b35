import type { FastifyInstance } from 'fastify';
import { Refusal } from '../answer';
import type { Backend } from '../backend';
import { sendWordMapping, WORD_MAPPING } from './wordMapping';

/**
 * The path that an address names below a prefix, decoded once as a whole, since some callers send
 * the slashes between folders as %2F.
 */
export function pathBelow(prefix: string, url: string): string {
  const [address = ''] = url.slice(prefix.length).split('?');
  try {
    const path = decodeURIComponent(address);
    if (!/(^|\/)\.|\\|\0|\/\/|^\//.test(path)) return path;
  } catch {
    // A broken escape names no file.
  }
  throw new Refusal(400, 'badPath');
}

/** Leaves the header `cache-control` as it was set. */
export const OWN_CACHING = { cacheControl: false };

/** The content store: files that may be replaced at any time, so copies are checked again soon. */
export function serveContent(app: FastifyInstance, backend: Backend): void {
  app.get('/content/*', (request, reply) => {
    const path = pathBelow('/content/', request.url);
    if (path === WORD_MAPPING) return sendWordMapping(backend, request, reply);
    return reply
      .header('cache-control', 'public, max-age=60, stale-while-revalidate=86400')
      .sendFile(path, backend.contentDir, OWN_CACHING);
  });
}

/** Only the app's own scripts run, whatever markup a text may smuggle in. */
const POLICY = "script-src 'self'; object-src 'none'; base-uri 'self'; frame-ancestors 'self'";

/** Serves the built app. Only its assets are cached: the build names them after what is in them. */
export function serveWeb(app: FastifyInstance, webDir: string): void {
  app.get('/*', (request, reply) => {
    const path = pathBelow('/', request.url) || 'index.html';
    const caching = path.startsWith('assets/') ? 'public, max-age=31536000, immutable' : 'no-cache';
    return reply
      .header('cache-control', caching)
      .header('content-security-policy', POLICY)
      .sendFile(path, webDir, OWN_CACHING);
  });
}
