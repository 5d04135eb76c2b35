import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { buffer } from 'node:stream/consumers';
import type { Readable } from 'node:stream';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';

const pack = promisify(gzip);
const TEXT = /^text\/|json|javascript|xml/;
const SMALLEST = 1024;
const LARGEST_STORE = 64 * 1024 * 1024;

/** Packed files by address and version, the oldest first. */
class PackedFiles {
  private readonly files = new Map<string, Buffer>();
  private size = 0;

  get(key: string): Buffer | undefined {
    return this.files.get(key);
  }

  set(key: string, file: Buffer): void {
    if (this.files.has(key)) return;
    this.files.set(key, file);
    this.size += file.length;
    for (const [oldest, { length }] of this.files) {
      if (this.size <= LARGEST_STORE) return;
      this.files.delete(oldest);
      this.size -= length;
    }
  }
}

const wantsGzip = (request: FastifyRequest, reply: FastifyReply): boolean =>
  request.method !== 'HEAD' &&
  reply.statusCode === 200 &&
  /\bgzip\b/.test(request.headers['accept-encoding'] ?? '') &&
  Number(reply.getHeader('content-length') ?? SMALLEST) >= SMALLEST;

/** Sends texts packed. A file is packed once for each of its versions. */
export function compressTexts(app: FastifyInstance): void {
  const packed = new PackedFiles();

  app.addHook('onSend', async (request, reply, payload) => {
    if (!payload || !TEXT.test(String(reply.getHeader('content-type')))) return payload;
    reply.header('vary', 'accept-encoding');
    if (!wantsGzip(request, reply)) return payload;

    const version = reply.getHeader('etag');
    const key = version && `${request.url} ${version}`;
    let body = key ? packed.get(key) : undefined;
    if (body) {
      (payload as Readable).destroy?.();
    } else {
      const plain = typeof payload === 'string' ? payload : await buffer(payload as Readable);
      if (plain.length < SMALLEST) return plain;
      body = await pack(plain);
      if (key) packed.set(key, body);
    }
    reply.header('content-encoding', 'gzip').header('content-length', body.length);
    return body;
  });
}
