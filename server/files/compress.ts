import type { FastifyInstance, FastifyRequest } from 'fastify';
import { buffer } from 'node:stream/consumers';
import type { Readable } from 'node:stream';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

const withBrotli = promisify(brotliCompress);
const withGzip = promisify(gzip);

const TEXT = /^text\/|json|javascript|xml/;
const SMALLEST = 1024;
const LARGEST_STORE = 64 * 1024 * 1024;

/** Files up to this size are packed as small as they get; a larger one would take seconds. */
const WELL_PACKED = 256 * 1024;

/** Packed files by address and version, the oldest first. */
class PackedFiles {
  private readonly files = new Map<string, Buffer>();
  private readonly underWay = new Map<string, Promise<Buffer>>();
  private size = 0;

  /** Callers that ask for a file at once share one packing of it. */
  async get(key: string, pack: () => Promise<Buffer>): Promise<Buffer> {
    const known = this.files.get(key) ?? this.underWay.get(key);
    if (known) return known;
    const packing = pack();
    this.underWay.set(key, packing);
    try {
      const file = await packing;
      this.keep(key, file);
      return file;
    } finally {
      this.underWay.delete(key);
    }
  }

  private keep(key: string, file: Buffer): void {
    this.files.set(key, file);
    this.size += file.length;
    for (const [oldest, { length }] of this.files) {
      if (this.size <= LARGEST_STORE) return;
      this.files.delete(oldest);
      this.size -= length;
    }
  }
}

type Encoding = 'br' | 'gzip';

function acceptedEncoding({ headers }: FastifyRequest): Encoding | undefined {
  const accepted = String(headers['accept-encoding']);
  if (/\bbr\b/.test(accepted)) return 'br';
  return /\bgzip\b/.test(accepted) ? 'gzip' : undefined;
}

function pack(text: string | Buffer, encoding: Encoding, quality: number): Promise<Buffer> {
  if (encoding === 'gzip') return withGzip(text);
  return withBrotli(text, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } });
}

/** Sends texts packed: an answer quickly, a file well, and once for each of its versions. */
export function compressTexts(app: FastifyInstance): void {
  const packed = new PackedFiles();

  app.addHook('onSend', async (request, reply, payload) => {
    if (!payload || !TEXT.test(String(reply.getHeader('content-type')))) return payload;
    reply.header('vary', 'accept-encoding');
    const encoding = acceptedEncoding(request);
    const size =
      typeof payload === 'string' ? payload.length : Number(reply.getHeader('content-length'));
    const isWhole = request.method !== 'HEAD' && reply.statusCode === 200;
    if (!encoding || !isWhole || size < SMALLEST) return payload;

    let body: Buffer;
    if (typeof payload === 'string') {
      body = await pack(payload, encoding, 1);
    } else {
      const file = payload as Readable;
      // However an address is written, it is one file.
      const path = decodeURIComponent(request.url.replace(/\?.*/, ''));
      const key = `${encoding} ${path} ${reply.getHeader('etag')}`;
      const quality = size <= WELL_PACKED ? 10 : 5;
      body = await packed.get(key, async () => pack(await buffer(file), encoding, quality));
      file.destroy();
    }
    reply.header('content-encoding', encoding).header('content-length', body.length);
    return body;
  });
}
