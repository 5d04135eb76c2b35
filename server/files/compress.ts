import type { FastifyInstance, FastifyRequest } from 'fastify';
import { createHash } from 'node:crypto';
import { buffer } from 'node:stream/consumers';
import { pipeline, type Readable } from 'node:stream';
import { promisify } from 'node:util';
import { brotliCompress, constants, createBrotliCompress, createGzip, gzip } from 'node:zlib';

const withBrotli = promisify(brotliCompress);
const withGzip = promisify(gzip);

const TEXT = /^text\/|json|javascript|xml/;
const SMALLEST_FILE = 1024;
/** An answer up to this size travels in one go, packed or not. */
const SMALLEST_ANSWER = 8 * 1024;
const MEGABYTE = 1024 * 1024;

/** Files up to this size are packed as small as they get; a larger one would take seconds. */
const WELL_PACKED = 256 * 1024;

/** Packed texts by a key that names one version of one text, the oldest first. */
class Packed {
  private readonly texts = new Map<string, Buffer>();
  private readonly underWay = new Map<string, Promise<Buffer>>();
  private size = 0;

  constructor(private readonly largest: number) {}

  /** Callers that ask for a text at once share one packing of it. */
  async get(key: string, pack: () => Promise<Buffer>): Promise<Buffer> {
    const known = this.texts.get(key) ?? this.underWay.get(key);
    if (known) return known;
    const packing = pack();
    this.underWay.set(key, packing);
    try {
      const text = await packing;
      this.keep(key, text);
      return text;
    } finally {
      this.underWay.delete(key);
    }
  }

  private keep(key: string, text: Buffer): void {
    this.texts.set(key, text);
    this.size += text.length;
    for (const [oldest, { length }] of this.texts) {
      if (this.size <= this.largest) return;
      this.texts.delete(oldest);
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

const packer = (encoding: Encoding) =>
  encoding === 'gzip'
    ? createGzip({ level: 1 })
    : createBrotliCompress({ params: { [constants.BROTLI_PARAM_QUALITY]: 1 } });

/** Sends texts packed, each version once: an answer quickly, a file well. */
export function compressTexts(app: FastifyInstance): void {
  const files = new Packed(64 * MEGABYTE);
  const answers = new Packed(16 * MEGABYTE);

  app.addHook('onSend', async (request, reply, payload) => {
    if (!payload || !TEXT.test(String(reply.getHeader('content-type')))) return payload;
    reply.header('vary', 'accept-encoding');
    const encoding = acceptedEncoding(request);
    const [size, smallest] =
      typeof payload === 'string' || Buffer.isBuffer(payload)
        ? [payload.length, SMALLEST_ANSWER]
        : [Number(reply.getHeader('content-length')), SMALLEST_FILE];
    const isWhole = request.method !== 'HEAD' && reply.statusCode === 200;
    if (!encoding || !isWhole || size < smallest) return payload;
    if (Number.isNaN(size)) {
      // An answer of unknown length is packed while it is sent.
      reply.header('content-encoding', encoding);
      return pipeline(payload as Readable, packer(encoding), () => {});
    }

    let body: Buffer;
    if (typeof payload === 'string') {
      const key = `${encoding} ${createHash('sha256').update(payload).digest('base64')}`;
      body = await answers.get(key, () => pack(payload, encoding, 1));
    } else if (Buffer.isBuffer(payload)) {
      // A long call's answer isn't kept: nobody asks for the same again.
      body = await pack(payload, encoding, 1);
    } else {
      const file = payload as Readable;
      // Decoded, since one file's address can be written in several ways.
      const path = decodeURIComponent(request.url.replace(/\?.*/, ''));
      const key = `${encoding} ${path} ${reply.getHeader('etag')}`;
      const quality = size <= WELL_PACKED ? 10 : 5;
      body = await files.get(key, async () => pack(await buffer(file), encoding, quality));
      file.destroy();
    }
    reply.header('content-encoding', encoding).header('content-length', body.length);
    return body;
  });
}
