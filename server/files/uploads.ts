import type { FastifyInstance, FastifyRequest } from 'fastify';
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { Refusal } from '../answer';
import { countAttempt } from '../accounts/limits';
import { randomHex } from '../accounts/secrets';
import { findCaller } from '../accounts/sessions';
import type { Backend } from '../backend';
import { readCaller, type CallRequest } from '../dispatch';
import { DAY } from '../time';
import { OWN_CACHING, pathBelow } from './store';

interface FileType {
  kind: 'picture' | 'sound';
  type: string;
  ending: string;
  begins: RegExp;
}

/** What a file is, its first bytes say; its name may lie. */
const TYPES: FileType[] = [
  { kind: 'picture', type: 'image/jpeg', ending: 'jpg', begins: /^\xff\xd8\xff/ },
  { kind: 'picture', type: 'image/png', ending: 'png', begins: /^\x89PNG\r\n\x1a\n/ },
  { kind: 'picture', type: 'image/webp', ending: 'webp', begins: /^RIFF[^]{4}WEBP/ },
  { kind: 'sound', type: 'audio/wav', ending: 'wav', begins: /^RIFF[^]{4}WAVE/ },
  { kind: 'sound', type: 'audio/mp4', ending: 'm4a', begins: /^[^]{4}ftyp/ },
  { kind: 'sound', type: 'audio/webm', ending: 'webm', begins: /^\x1aE\xdf\xa3/ },
  { kind: 'sound', type: 'audio/ogg', ending: 'ogg', begins: /^OggS/ },
  { kind: 'sound', type: 'audio/amr', ending: 'amr', begins: /^#!AMR/ },
  { kind: 'sound', type: 'audio/aac', ending: 'aac', begins: /^\xff[\xf0\xf1\xf8\xf9]/ },
  { kind: 'sound', type: 'audio/mpeg', ending: 'mp3', begins: /^(ID3|\xff[\xe0-\xff])/ },
];

const MEGABYTE = 1024 * 1024;
const LARGEST = 10 * MEGABYTE;

interface Folder {
  kind: FileType['kind'];
  largest: number;
  /** Open to callers without an account. */
  open?: boolean;
}

const PICTURES: Folder = { kind: 'picture', largest: LARGEST };
const FOLDERS = new Map<string, Folder>([
  ['homework', PICTURES],
  ['chat', PICTURES],
  ['user-writings', PICTURES],
  ['avatars', PICTURES],
  ['language-records', { kind: 'sound', largest: LARGEST }],
  ['feedback', { kind: 'picture', largest: 5 * MEGABYTE, open: true }],
]);

/** Keeps a file; one of the same path is replaced. */
export async function storeFile(
  { db, uploadsDir, now }: Backend,
  path: string,
  content: Buffer,
  { type, owner }: { type: string; owner: string | null },
): Promise<void> {
  const row = { owner, type, size: content.length, time: now() };
  // The row first: it refuses an owner whose account was deleted while he sent the file.
  await db
    .insertInto('files')
    .values({ path, ...row })
    .onConflict((conflict) => conflict.doUpdateSet(row))
    .execute();
  const place = join(uploadsDir, path);
  await mkdir(dirname(place), { recursive: true });
  await writeFile(place, content, { flush: true });
}

interface Upload {
  folderName: string;
  folder: Folder;
  owner: string | null;
}

/** Decides who may upload where before any of the file is read. */
async function admit(caller: CallRequest, path: unknown): Promise<Upload> {
  const [folderName = '', ...rest] = String(path).split('/');
  const folder = FOLDERS.get(folderName);
  const leavesFolder = rest.some((part) => !part || part.startsWith('.') || part.includes('\\'));
  if (!folder || !rest.length || leavesFolder) throw new Refusal(400, 'uploadPathBad');

  const who = await findCaller(caller.backend, caller.token);
  const owner = who.state === 'good' ? who.user._id : null;
  if (!owner && !folder.open) throw new Refusal(401, 'signInFirst');
  const limit = owner
    ? { key: `upload ${owner}`, most: 100, within: DAY }
    : { key: `upload ${caller.ip}`, most: 20, within: DAY };
  await countAttempt(caller.backend, [limit], 'tooManyUploads');
  return { folderName, folder, owner };
}

/** The wished path gives the folder only: names are random, so that no file replaces another. */
async function keep(backend: Backend, upload: Upload, content: Buffer): Promise<string> {
  const { folderName, folder, owner } = upload;
  if (content.length > folder.largest) throw new Refusal(413, 'fileTooLarge');
  const start = content.subarray(0, 16).toString('latin1');
  const found = TYPES.find(({ begins }) => begins.test(start));
  if (found?.kind !== folder.kind) throw new Refusal(415, 'fileTypeUnsupported');
  const path = `${folderName}/${randomHex(16)}.${found.ending}`;
  await storeFile(backend, path, content, { type: found.type, owner });
  return path;
}

export async function serveUploads(app: FastifyInstance, backend: Backend): Promise<void> {
  await app.register(async (scope) => {
    const admitted = new WeakMap<FastifyRequest, Upload>();
    scope.removeAllContentTypeParsers();
    scope.addContentTypeParser(
      '*',
      { parseAs: 'buffer' },
      async (_: unknown, body: Buffer) => body,
    );
    scope.post<{ Querystring: { path?: string } }>(
      '/api/upload',
      {
        bodyLimit: LARGEST,
        onRequest: async (request) => {
          admitted.set(request, await admit(readCaller(backend, request), request.query.path));
        },
      },
      async (request) => {
        const content = Buffer.isBuffer(request.body) ? request.body : Buffer.alloc(0);
        const path = await keep(backend, admitted.get(request) as Upload, content);
        return { fileID: `${request.protocol}://${request.host}/api/files/${path}` };
      },
    );
  });

  app.get('/api/files/*', async (request, reply) => {
    const path = pathBelow('/api/files/', request.url);
    const file = await backend.db
      .selectFrom('files')
      .select('type')
      .where('path', '=', path)
      .executeTakeFirst();
    if (!file) throw new Refusal(404, 'notFound');
    return reply
      .type(file.type)
      .header('cache-control', 'no-cache')
      .header('content-security-policy', 'sandbox')
      .sendFile(path, backend.uploadsDir, { ...OWN_CACHING, contentType: false });
  });
}
